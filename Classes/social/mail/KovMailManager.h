#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "mail.pb.h"

// The player's letters. The server brings them; here they are sorted, grow old and are emptied of the goods that came
// with them. "MSG_Mail_Refresh" tells of any change, "MSG_Mail_RedPoint" also of an unread one and
// "MSG_Mail_RecieveSuccess" of goods that have been handed out.
class KovMailManager : public Singleton<KovMailManager> {
public:
    enum Status : uint32_t { unread, collected, read };

    void init();  // a step of loading

    void onUpdateMailList();
    void onReadMail_Req(const std::string& guid);
    void onReceiveReward_Req(const std::string& guid);  // of every letter, without a guid

    KOV_READONLY(std::vector<RuvEntity::MailInfo>, vMailList)  // newest first
    KOV_READONLY(bool, bRedPoint)                              // there is an unread one

private:
    void onCheckMailStatus();
    void onReceiveMail_Event(const RuvEntity::CMD_MAIL_STC_SENDMAIL& message);
    void onReceiveReward_Res(std::vector<std::string> guids);
    RuvEntity::MailInfo* find(const std::string& guid);  // null for one that has gone
};

inline KovMailManager& mails() { return *KovMailManager::sharedInstance(); }
