#pragma once
#include <vector>

#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"
#include "engine/widgets/ScrollView.h"

class KovMine;
struct KovMineSlot;

// The player's mines: a strip of slots along the bottom, the chosen one's mine in the middle with its output beside it,
// and the ways to the mines of others and to the log.
class KovMiningLayer : public KovBaseView {
public:
    static KovMiningLayer* create();
    bool init();

    static void backFromBattle();  // to the list of the mines of others, which then shows the loot

    void willShow() override;
    void willHide() override;

private:
    ~KovMiningLayer() override;

    void reloadData();
    void switchToSlot(const KovMineSlot* slot);
    void showStrip();
    void showEmptySlot();
    void showMine(const KovMine& mine);
    void showDetail(const KovMine& mine);
    size_t currentPlace() const;  // in the strip

    void onSlotButton(const KovMineSlot& slot);
    void onArrowButton(int step);

    HeldSheets sheets_{"i18n/Image/Mining/Mining.plist", "Image/Mining/Mining.plist"};
    std::vector<const KovMineSlot*> vSlots;  // unlike their mines, the slots last as long as the login
    const KovMineSlot* pCurrentSlot = nullptr;

    engine::ScrollView* scrollView = nullptr;
    engine::Node *site_ = nullptr, *logButton = nullptr, *leftButton = nullptr, *rightButton = nullptr;
};
