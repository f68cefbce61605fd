#pragma once
#include <array>

#include "Classes/framework/screens/KovBaseScene.h"

namespace RuvEntity {
class CMD_CRT_STC_CREATE;
}
class CommanderShow;
class CommanderWindow;
class TypedText;

// Where a new player chooses one of two commanders and a name. It only asks the server and tells of a refusal: the
// player's data, which follows a success, leads on by itself.
class KovCommanderScence : public KovBaseScene {
public:
    static KovCommanderScence* create();
    bool init();

    void onEnter() override;
    void onExit() override;

private:
    void openCurtains();
    void onAddNameLayer();

    void onCMDClick(int gender);
    void onCMDClickFinish();
    void onDiceClick();
    void onStartClick();
    static void onCreateCMReplay(const RuvEntity::CMD_CRT_STC_CREATE& reply);

    void speak();
    void stopSound();

    std::array<engine::Ref<CommanderWindow>, 2> windows_;  // by gender
    engine::Ref<CommanderShow> show_;
    engine::Ref<engine::Node> nameBar_;
    engine::Ref<TypedText> name_;
    int gender_ = 0;  // as the server counts them: 0 female, 1 male
    int voice_ = -1;
    bool isChanging_ = false;
};
