/*
 * Hooks chat, mail and guild into the shared features() table, by button, by loading step or by
 * function. Nothing is opened or loaded here; the entries are functions that run when they are
 * called for.
 */
#include "Classes/social/SocialFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/main/KovMainButtonId.h"
#include "Classes/social/chat/KovBlackLayer.h"
#include "Classes/social/chat/KovChatLayer.h"
#include "Classes/social/chat/KovChatManager.h"
#include "Classes/social/guild/KovGuildIcon.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/hall/KovGuildMainLayer.h"
#include "Classes/social/guild/join/KovGuildApplyLayer.h"
#include "Classes/social/guild/town/KovGuildView.h"
#include "Classes/social/mail/KovMailListLayer.h"
#include "Classes/social/mail/KovMailManager.h"

static void addChat() {
    // The chat's manager begins with the first second, since a quick login would otherwise be ahead of it.
    features().everySecond.push_back([] { chat().tick(); });
    features().hub[KovMainButtonId::chat] = {KovChatLayer::create, [] { return chat().getbHaveNewPrivateMessage(); }};
    features().privateChat = KovChatLayer::show;
    features().blackList = KovBlackLayer::show;
}

static void addMail() {
    // Chat gets no loading step of its own here; its settings are read in the mail's.
    features().loadingSteps["KovMailManager"] = [] {
        mails().init();
        chat().readSettings();  // an update may have changed them since
    };
    features().hub[KovMainButtonId::mail] = {KovMailListLayer::create, [] { return mails().getbRedPoint(); }};
}

static void addGuild() {
    features().loadingSteps["KovGuildManager"] = [] { guilds().init(); };
    features().guildEmblem = KovGuildIcon::create;
    features().guildJoin = KovGuildApplyLayer::create;
    features().guildTown = KovGuildView::create;
    features().guildHall = KovGuildMainLayer::create;
    // Asks about membership at each call, so joining or leaving a guild changes the screen without
    // a new registration. Only create is set; the rest of the entry isn't touched.
    features().hub[KovMainButtonId::guild].create = [] {
        return guilds().isMember() ? features().guildTown() : features().guildJoin();
    };
}

void addSocialFeatures() {
    addChat();
    addMail();
    addGuild();
}
