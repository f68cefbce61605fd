#pragma once
#include <functional>

#include "Classes/social/guild/GuildParts.h"

class KovGuildIcon;

// What the guild is to others: emblem, name, whom it takes, and its slogan. The name is changed by itself, all else
// once the player confirms; it closes when the server has taken that.
class KovGuildSetLayer : public GuildPopup {
public:
    static KovGuildSetLayer* create();
    bool init();

private:
    void addIcon();
    void addName();
    void addSlogan();
    struct Stepper {
        engine::Label* value = nullptr;
        engine::Node *less = nullptr, *more = nullptr;
    };
    // A caption and a value between two arrows, which step it by -1 and 1.
    Stepper addStepper(float y, const std::string& caption, const std::function<void(int by)>& step);

    static void onModifyNameBtnClick();
    void onUpdateGuildName();
    void stepType(int by);
    void stepLevel(int by);
    bool canStepLevel(int by) const;
    void showChoices();
    void onConfirmBtnClick();

    KovGuildIcon* pGuildIcon = nullptr;
    engine::Label* pNameLabel = nullptr;
    Stepper type_, level_;
    KovSNTextFieldTTFLayer* pSloganField = nullptr;
    int nApplyType = 0, nLevelLimit = 0;
};
