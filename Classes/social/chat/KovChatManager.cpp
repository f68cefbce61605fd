/*
 * Holds what the client knows of the chat and changes it when the server speaks. begin() reads the
 * settings before it starts to observe, since receive() compares against nMaxMessageCount. The
 * three record messages share the one receive() template, which stores lines by channel, leaves
 * out blacklisted senders except in whispers, and posts a notification for updates. tick() runs
 * down the two waiting times apart from all this.
 */
#include "Classes/social/chat/KovChatManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "engine/base/Notifications.h"

using namespace engine;
using namespace RuvEntity;

void KovChatManager::begin() {
    readSettings();
    observe<CMD_CHAT_STC_SENDPUBLICRECORDS>(this, [this](const auto& message) { receive(Public, message); });
    observe<CMD_CHAT_STC_SENDLEAGUERECORDS>(this, [this](const auto& message) { receive(League, message); });
    observe<CMD_CHAT_STC_SENDPRIVATERECORDS>(this, [this](const auto& message) { receive(Private, message); });
    observe<CMD_CHAT_STC_FREEWORLDCHATCOUNT>(this, [this](const auto& message) { UpdateWChatFreeCount(message); });
    observe<CMD_CHAT_STC_SENDBLACKLIST>(this, [this](const auto& message) { InitBlackList(message); });
}

void KovChatManager::readSettings() {
    const auto setting = [](const char* name) { return KovJsonManager::getGlobalConfig(name).i(); };
    nChatMaxWords = setting("ChatWordsLimit");
    nWorldChatLevel = setting("PublicLevelLimit");
    nPrivateChatLevel = setting("PrivateLevelLimit");
    nMaxMessageCount = setting("MostMessageCount");
    nBuyFCNeedGold = setting("PublicBuyCountNeedGold");
    nBuyFCAddCount = setting("PublicBuyCountAddCount");
    nWChatDisTime = setting("PublicChatIntervalTime");
    nLChatDisTime = setting("LeagueChatIntervalTime");
    nBlackMaxCount = setting("BlackListCount");
}

void KovChatManager::tick() {
    // Stops at 0, which means that the next line may go: 2, 1, 0, 0.
    nWChatSchTime = std::max(nWChatSchTime - 1, 0);
    nLChatSchTime = std::max(nLChatSchTime - 1, 0);
}

bool KovChatManager::FindNameInBlacklist(const std::string& name) const {
    return std::find(vBlackList.begin(), vBlackList.end(), name) != vBlackList.end();
}

const char* KovChatManager::newsOf(ChatType channel) {
    return channel == Public   ? "MSG_CHAT_WorldPush"
           : channel == League ? "MSG_CHAT_LeaguePush"
                               : "MSG_CHAT_PrivatePush";
}

// A whole channel is kept as it comes, and nobody is told; the next new line drops one old line at most.
template <class Message>
void KovChatManager::receive(ChatType channel, const Message& message) {
    // The channels index an array of three, so their values must follow each other from Public on;
    // at() throws for any other.
    Records& records = records_.at(channel - Public);
    if (!message.isupdate()) records.clear();
    for (const ChatRecord& record : message.chatrecords()) {
        // Names are compared as lines arrive, so a later change of the blacklist leaves stored
        // lines alone.
        if (channel != Private && FindNameInBlacklist(record.sendername())) continue;
        records.push_front(record);
        // One out for each one in: with a limit of 50 and 60 lines kept from a whole channel, an
        // update of two lines still leaves 60.
        const bool isTooLong = static_cast<int>(records.size()) > nMaxMessageCount;
        if (message.isupdate() && isTooLong) records.pop_back();
    }
    if (!message.isupdate()) return;
    // Set before the posts, so that whoever hears them already finds it true.
    if (channel == Private) bHaveNewPrivateMessage = true;
    notifications().post(newsOf(channel));
    if (channel == Private) notifications().post("MSG_CHAT_PChatIconPush");
}

void KovChatManager::UpdateWChatFreeCount(const CMD_CHAT_STC_FREEWORLDCHATCOUNT& message) {
    nWChatCurFreeNum = message.worldchatcount();
    notifications().post("MSG_CHAT_UpdateWCFreeCount");
}

void KovChatManager::InitBlackList(const CMD_CHAT_STC_SENDBLACKLIST& message) {
    vBlackList.assign(message.namelist().begin(), message.namelist().end());
}
