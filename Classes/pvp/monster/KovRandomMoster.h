#pragma once
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/ui/boxes/FramedPopup.h"

// The monster's popup: who it is and how many came before it, what it carries, and the choice between a fight and a
// bribe. It follows each new offer, and closes when the monster has gone.
class KovRandomMoster : public FramedPopup {
public:
    static KovRandomMoster* create();  // null while no monster waits
    bool init();

    void shouldClose() override;

private:
    void updateLiftLayer();
    void addBoss();
    void addCollection();
    void updateRightRewardInfo();
    void onFightBtnClick();
    void onBribeBtnClick();

    HeldSheets sheets_{"Image/RandomMoster/RandomMoster.plist"};
    engine::Node *left_ = nullptr, *right_ = nullptr;
    bool isBribed_ = false;  // then it stays behind the list of gifts, and goes with that
};
