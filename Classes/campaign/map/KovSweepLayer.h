#pragma once
#include <vector>

#include "Classes/framework/MapTarget.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/ui/boxes/FramedPopup.h"

namespace engine {
class ScrollView;
}
namespace RuvEntity {
class CMD_CHPATER_STC_SWEEP;
}
class KovMovableSprite;
class KovSweepAnimation;

// What a sweep has brought, fight by fight and piece by piece; a tap shows all at once. Who has come for an item also
// sees how many of it he has now. Closed, it posts "MSG_SHOP_CheckTemporaryShop".
class KovSweepLayer : public FramedPopup {
public:
    static KovSweepLayer* create(const RuvEntity::CMD_CHPATER_STC_SWEEP& result, WantedItem wanted);
    bool init(const RuvEntity::CMD_CHPATER_STC_SWEEP& result, WantedItem wanted);

    void shouldClose() override;

private:
    void addRewards(const RuvEntity::CMD_CHPATER_STC_SWEEP& result);
    void addDestination(WantedItem wanted);
    void addTapCatcher();

    // Each step calls the next when it is over.
    void showWord();
    void showAnimation(size_t fight);
    void showIcon(size_t fight, size_t icon);
    void showExp(size_t fight);
    void showDestination();
    void showOkButton();
    void skipAnimation();
    void enableClose();

    const HeldSheets sheets_{"i18n/Image/Dungeons/Dungeons.plist"};
    std::vector<KovSweepAnimation*> fights_;  // the extra rewards last
    engine::ScrollView* list_ = nullptr;
    KovMovableSprite* okButton_ = nullptr;
    engine::Node *word_ = nullptr, *tapCatcher_ = nullptr;
    engine::Node* destination_ = nullptr;  // or null
};
