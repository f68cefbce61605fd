#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace engine {
class Node;
}
namespace RuvEntity {
class CMD_LG_CTG_LOGIN;
}
class KovBaseScene;

void sayNotOpen();  // "not open yet", in passing

// Opens a screen of a feature; while nobody has filled it, it says that the feature isn't open yet.
template <class... Arguments> class Opener {
public:
    Opener& operator=(std::function<void(Arguments...)> open) { return open_ = std::move(open), *this; }
    explicit operator bool() const { return open_ != nullptr; }
    void operator()(Arguments... arguments) const { open_ ? open_(arguments...) : sayNotOpen(); }

private:
    std::function<void(Arguments...)> open_;
};

// Where features hook in. Screens and managers open each other in circles across the whole game; here each feature names
// what it offers, so that nobody includes another feature's screens. Filled once, by the functions that Classes/Game.cpp
// lists; an entry that stays empty does nothing, or says that the feature isn't open.
struct Features {
    // Screens. A feature that others open adds its opener here.
    Opener<> dollarFactory;
    Opener<> buyStamina;
    Opener<int> soldierCard;  // of a soldier template; closed, it posts "MSG_TCard_OnSoldierCardFinish"
    Opener<> mainScene;       // with its loading
    Opener<> firstBattle;     // that a new player begins with, instead of the main scene
    Opener<int> vipLevelUp;   // by itself, with the new level
    std::function<engine::Node*()> updateScreen;
    std::function<KovBaseScene*()> loginScene;

    // How the framework speaks to the player: in passing, and with a box that he has to confirm.
    std::function<void(const std::string& words)> toast;
    std::function<void(const std::string& words, std::function<void()> confirmed)> errorBox;

    // Whether the menu that folds out of the main scene is fully open.
    std::function<bool()> isMainMenuOpen;

    // What a login loads, step by step, by manager or table; the order is the scene manager's.
    std::map<std::string, std::function<void()>> loadingSteps;

    // Connects to the game server again and writes into the message who comes back; false when it can't be reached.
    std::function<bool(RuvEntity::CMD_LG_CTG_LOGIN& login)> reconnect;

    // Elements of markup that a feature adds, by name: each makes an empty node, which the document places and fills.
    std::map<std::string, std::function<engine::Node*()>> markupElements;

    // Called each second, also on the login screen.
    std::vector<std::function<void()>> everySecond;
};

Features& features();
