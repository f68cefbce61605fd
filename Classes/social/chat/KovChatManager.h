#pragma once
#include <array>
#include <deque>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "chat.pb.h"

// The lines of the three channels as the server has sent them, the names that the player doesn't want to hear, and what
// he may still send. It only listens: the chat's screens make the requests. "MSG_CHAT_…" notifications tell of changes.
class KovChatManager : public Singleton<KovChatManager> {
public:
    using Records = std::deque<RuvEntity::ChatRecord>;  // newest first

    void readSettings();
    void tick();  // one second less to wait

    static const char* newsOf(RuvEntity::ChatType channel);  // what it posts for new lines
    const Records& getRecords(RuvEntity::ChatType channel) const { return records_.at(channel - RuvEntity::Public); }
    bool FindNameInBlacklist(const std::string& name) const;

    // Settings
    KOV_READONLY(int, nChatMaxWords)
    KOV_READONLY(int, nWorldChatLevel)
    KOV_READONLY(int, nPrivateChatLevel)
    KOV_READONLY(int, nMaxMessageCount)  // of a channel, once lines are added to it
    KOV_READONLY(int, nBuyFCNeedGold)
    KOV_READONLY(int, nBuyFCAddCount)
    KOV_READONLY(int, nWChatDisTime)  // seconds between two lines
    KOV_READONLY(int, nLChatDisTime)
    KOV_READONLY(int, nBlackMaxCount)

    KOV_PROPERTY(int, nWChatSchTime)  // seconds until the next line may be sent
    KOV_PROPERTY(int, nLChatSchTime)
    KOV_PROPERTY(int, nWChatCurFreeNum)  // lines that the world may still hear, free ones and bought ones
    KOV_PROPERTY(bool, bHaveNewPrivateMessage)
    KOV_PROPERTY(std::vector<std::string>, vBlackList)

private:
    void begin() override;
    void UpdateWChatFreeCount(const RuvEntity::CMD_CHAT_STC_FREEWORLDCHATCOUNT& message);
    void InitBlackList(const RuvEntity::CMD_CHAT_STC_SENDBLACKLIST& message);
    template <class Message>
    void receive(RuvEntity::ChatType channel, const Message& message);

    std::array<Records, 3> records_;
};

inline KovChatManager& chat() { return *KovChatManager::sharedInstance(); }
