#pragma once
#include <vector>

#include "Classes/economy/shop/KovShop.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

namespace engine {
class Label;
class TableCell;
class TableView;
}  // namespace engine
class KovCountDown;
class Tabs;

// All open shops, a tab each: the goods in two rows that scroll sideways, when they renew or the trader leaves, and the
// button that renews them for a price. As it opens it offers to buy the player's junk.
class KovShopLayer : public KovBaseView {
public:
    static KovShopLayer* create(int shopId);  // at the first shop, if that one isn't open
    static void show(int shopId);
    bool init(int shopId);

    void willShow() override;
    void willHide() override;

private:
    void initBG();
    void refreshTabList();
    void onTabClick(int shopId);
    void refreshUI();
    void initUI(const KovShop& shop);
    void showTime(const KovShop& shop);
    void stopClock();
    void onUpdateRestTime();
    engine::TableCell* fillColumn(int column);

    void onPropItemClick(const KovShopProp& goods);
    void onRefreshBtnClick();
    static void onRefresh_Ok(int shopId);
    static void checkAutoSale();

    HeldSheets sheets_{"i18n/Image/Shop/Shop.plist"};
    int shopId_ = 0;
    std::vector<KovShopProp> goods_;  // that are shown
    engine::Node *panel_ = nullptr, *header_ = nullptr;
    engine::Label* time_ = nullptr;
    engine::TableView* shelves_ = nullptr;
    Tabs* tabs_ = nullptr;
    engine::Weak<KovCountDown> clock_;  // while a temporary shop is shown
};
