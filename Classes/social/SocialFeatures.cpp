#include "Classes/social/SocialFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/main/KovMainButtonId.h"
#include "Classes/social/chat/KovChatManager.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/mail/KovMailManager.h"

static void addChat() {
    // The chat's manager begins with the first second, since a quick login would otherwise be ahead of it.
    features().everySecond.push_back([] { chat().tick(); });
    features().hub[KovMainButtonId::chat].hasNotify = [] { return chat().getbHaveNewPrivateMessage(); };
}

static void addMail() {
    features().loadingSteps["KovMailManager"] = [] {
        mails().init();
        chat().readSettings();  // an update may have changed them since
    };
    features().hub[KovMainButtonId::mail].hasNotify = [] { return mails().getbRedPoint(); };
}

static void addGuild() {
    features().loadingSteps["KovGuildManager"] = [] { guilds().init(); };
}

void addSocialFeatures() {
    addChat();
    addMail();
    addGuild();
}
