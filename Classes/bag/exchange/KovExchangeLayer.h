#pragma once
#include <vector>

#include "Classes/framework/screens/KovBasePopupLayer.h"

class KovArms;
class KovEquip;
class KovExchangeMain;
class KovProp;

// A free slot of a soldier: puts its piece on, or leads from the piece through its recipe and those of its materials to
// the fields that drop them. Only the last link of that chain is shown; a column of icons tells the way there.
class KovExchangeLayer : public KovBasePopupLayer {
public:
    static KovExchangeLayer* create(KovEquip& slot, KovArms& soldier);  // null when no item stands for its piece
    bool init(KovEquip& slot, KovArms& soldier);

    void showProp(const KovProp& item, const KovProp* parent);  // one link further
    void popProp();                                             // and one back
    size_t depth() const { return path_.size(); }

    void shouldClose() override { close(); }

private:
    struct Link {
        engine::Node *panel, *icon;
    };

    void addReturnButton();
    void updateUI();
    void onEquipButton(engine::Object* sender);
    void onEquipSuccess(engine::Object* result);
    void openChain();
    void closeChain();
    void onSwitchButton(size_t level);
    void cutPath(size_t links);
    void blockWhileSliding(float seconds, std::function<void()> then);

    KovExchangeMain* main_ = nullptr;
    std::vector<Link> path_;
};
