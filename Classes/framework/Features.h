#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Classes/framework/FieldFacts.h"
#include "Classes/framework/FormationSetup.h"
#include "Classes/framework/MapTarget.h"

namespace engine {
class Node;
}
namespace RuvEntity {
class CMD_CHPATER_STC_SWEEP;
class CMD_LG_CTG_LOGIN;
}  // namespace RuvEntity
class KovBaseScene;
class KovBaseView;
class KovCMDOpenHint;
class MainViewFigure;
class Screen;
enum class KovMainButtonId : int;
class KovReward;
struct LevelNews;
struct U8GameData;

void sayNotOpen();  // "not open yet", in passing

// Opens a screen of a feature; while nobody has filled it, it says that the feature isn't open yet.
template <class... Arguments>
class Opener {
public:
    Opener& operator=(std::function<void(Arguments...)> open) { return open_ = std::move(open), *this; }
    void operator()(Arguments... arguments) const { open_ ? open_(arguments...) : sayNotOpen(); }

private:
    std::function<void(Arguments...)> open_;
};

// What a feature does or answers. While nobody has filled it, nothing happens, and it answers null, 0, false or empty.
template <class Signature>
class Hook;
template <class Result, class... Arguments>
class Hook<Result(Arguments...)> : public std::function<Result(Arguments...)> {
    using Function = std::function<Result(Arguments...)>;

public:
    using Function::operator=;
    Result operator()(Arguments... arguments) const {
        return *this ? Function::operator()(std::forward<Arguments>(arguments)...) : Result();
    }
};

// What a feature gives to its button in the main scene.
struct HubFeature {
    Hook<Screen*()> create;  // its view or popup, yet to be opened; the feature isn't open without it
    Hook<bool()> hasNotify;  // something waits there for the player
};

// An event that the main scene announces.
struct ActivityNews {
    struct Task {
        int id, status;  // 1 under way, 2 done, 3 rewarded
    };

    int id = 0, type = 0;
    bool isVisible = false;
    int age = 0;  // seconds since it began
    std::vector<Task> tasks;
};

// Where features hook in. Screens and managers open each other in circles across the whole game; here each feature
// names what it offers, so that nobody includes another feature's screens. Filled once, by the functions that
// Classes/Game.cpp lists.
struct Features {
    // Screens. A feature that others open adds its opener here.
    Opener<> dollarFactory;
    Opener<> buyStamina;
    Opener<const std::vector<KovReward>&, const std::string&> rewards;  // what the player has received, under a title
    Opener<int> soldierCard;                 // of a soldier template; closed, it posts "MSG_TCard_OnSoldierCardFinish"
    Opener<> mainScene;                      // with its loading
    Opener<> commanderScene;                 // for a player who has no commander yet; its files are loaded by then
    Opener<> firstBattle;                    // that a new player begins with, instead of the main scene
    Opener<int> vipLevelUp;                  // by itself, with the new level
    Opener<> profile;                        // the commander's, with the settings
    Opener<> blackList;                      // of the chat
    Opener<const std::string&> privateChat;  // with the commander of this name
    Opener<const std::string&> soldierInfo;  // of one of the player's soldiers, by guid
    Opener<int, std::optional<int>> activity;  // by id, and on one of its days, from 0
    Opener<const MapTarget&> battleFieldMap;
    Opener<const RuvEntity::CMD_CHPATER_STC_SWEEP&, WantedItem> sweepResult;
    Opener<const FormationSetup&> formation;
    Opener<BattleType_Formation, std::shared_ptr<FormationStore>> soldierPicker, skillPicker;  // without that screen
    Opener<int> itemDetail;                  // what an item is for, and where it is found
    Opener<const LevelNews&> levelUp;        // the commander's; closed, it posts "MSG_CMD_LevelUp_Close"
    Opener<const KovCMDOpenHint&> openHint;  // a feature has opened; closed, it posts "MSG_CMD_Hint_Close"
    Opener<int> traderHint;                  // the same for a shop that has come for a while, by its id
    Opener<int> shop;
    Opener<int, int, int> bestRank;  // of the arena: the old one, the new one, and the gold that it has brought
    Opener<const std::vector<KovReward>&, bool> mineLogReward;  // and whether that fight was won
    Opener<int> ranking;                                        // by the type of its list
    Hook<engine::Node*()> updateScreen;
    Hook<KovBaseScene*()> loginScene;
    Hook<KovBaseScene*()> battleScene;  // of the battle that has been prepared

    // How the framework and the player's managers speak to him. The error box takes away whatever could hide it (see
    // KovSceneManager::uncover); news can wait behind all that.
    Hook<void(const std::string& words)> toast;
    Hook<void(const std::string& words, void (*confirmed)())> errorBox;
    Hook<void(const std::string& words)> newsBox;
    Hook<void(const std::string& words, void (*agreed)())> question;
    Hook<void(const std::string& words)> offerRecharge;  // what he lacks, and the way there
    Hook<void(const std::string& words)> offerVip;

    // What the buttons of the main scene open; see KovMainButtonId.h.
    std::map<KovMainButtonId, HubFeature> hub;
    Hook<std::vector<ActivityNews>()> activities;
    Hook<MainViewFigure*()> monster;  // that waits in the city; null when none does

    Hook<int()> arenaCoins, towerCoins;  // for their shops

    // The guild's screens, yet to be opened: its town and hall for members, and the way in for everybody else.
    Hook<KovBaseView*()> guildTown, guildHall, guildJoin;
    Hook<engine::Node*(const std::string& icon)> guildEmblem;

    // What a battle asks of those who start it.
    Hook<std::optional<FieldFacts>()> currentField;  // that the player has challenged last
    Hook<std::optional<FieldFacts>(int id)> fieldById;
    Hook<const KovStoryData*(int id)> storyLine;  // null when the table lacks it
    Hook<int(const KovStoryData&)> storyVoice;    // a sound, or 0
    Hook<int()> towerDifficulty;                  // 0 is the normal tower
    // The way back, once the battle's scene has gone. Without it the player stands where he was before the battle.
    Hook<void()> backFromArena, backFromMine, backFromTechBattle;
    Hook<void(bool hasReported)> backFromTower;  // false when he left in mid-fight

    // Whether the menu that folds out of the main scene is fully open.
    Hook<bool()> isMainMenuOpen;

    // What a login loads, step by step, by manager or table; the order is the scene manager's.
    std::map<std::string, std::function<void()>> loadingSteps;

    Hook<bool()> needsFirstBattle;             // the tutorial begins with it, and it hasn't been fought yet
    Hook<void(U8GameData& role)> addServerTo;  // the one that the player has chosen

    // Connects to the game server again and writes into the message who comes back; false when it can't be reached.
    Hook<bool(RuvEntity::CMD_LG_CTG_LOGIN& login)> reconnect;

    // Elements of markup that a feature adds, by name: each makes an empty node, which the document places and fills.
    std::map<std::string, std::function<engine::Node*()>> markupElements;

    // Called each second, also on the login screen.
    std::vector<std::function<void()>> everySecond;
};

Features& features();
