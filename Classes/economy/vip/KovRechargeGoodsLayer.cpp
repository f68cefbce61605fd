/*
 * Picks the goods that may be offered now, sorts them and shows them in a grid. The grid's
 * callbacks read vShownGoods directly, so whoever changes that list has to reload the grid
 * afterwards, as onGoodsUpdate() does.
 */
#include "Classes/economy/vip/KovRechargeGoodsLayer.h"

#include <algorithm>

#include "Classes/economy/vip/KovRechargeGoodsCell.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/lists/Grid.h"

using namespace engine;

constexpr Size kSize{670, 398};
constexpr Grid::Layout kLayout{{650, 380}, 3, {220, 182}, {0, 4}};
constexpr Spot kGrid{{10, 9}, {0, 0}};

static bool isOffered(const KovRechargeGood& good) {
    // During an audit the cards are hidden and goods marked for the audit pass. Otherwise those
    // goods are hidden, and so is an ultimate card that is already valid.
    if (scenes().getbIsAppstoreAudit()) return !good.isMonthCard() && !good.isUltimateCard();
    const bool isOwned = good.isUltimateCard() && KovRechargeManager::sharedInstance()->getbIsUltimateCardValid();
    return !good.getbAuditOnly() && !isOwned;
}

KovRechargeGoodsLayer* KovRechargeGoodsLayer::create() { return make<KovRechargeGoodsLayer>(); }

bool KovRechargeGoodsLayer::init() {
    setContentSize(scaled(kSize));
    grid_ = Grid::create<KovRechargeGoodsCell>(
        kLayout,
        {[this] { return static_cast<int>(vShownGoods.size()); }, KovRechargeGoodsCell::create,
         [this](KovRechargeGoodsCell& cell, int index) { cell.show(*vShownGoods[static_cast<size_t>(index)]); }});
    place(this, grid_, kGrid);
    // Follows after the grid exists, because the handler reloads it.
    follow(this, {"MSG_Recharge_GoodsUpdated"}, [this] { onGoodsUpdate(); });
    return true;
}

void KovRechargeGoodsLayer::onGoodsUpdate() {
    vShownGoods.clear();
    for (const KovRechargeGood& good : KovRechargeManager::sharedInstance()->getvGoods()) {
        if (isOffered(good)) vShownGoods.push_back(&good);
    }
    // Goods of the same order are sorted by id, which keeps their places stable: order 2 with id 7
    // comes before order 2 with id 9, and both before order 3.
    const auto rank = [](const KovRechargeGood* good) { return std::pair(good->getnOrder(), good->getnId()); };
    std::sort(vShownGoods.begin(), vShownGoods.end(), [&](const auto* a, const auto* b) { return rank(a) < rank(b); });
    grid_->reloadKeepingOffset();
}
