#pragma once
#include "engine/nodes/Layer.h"
#include "engine/text/Label.h"
#include "engine/widgets/ScrollView.h"

class KovActivity;
class KovRichLayer;
class KovTask;

// An event's tasks as a row of tabs, over the rewards of the chosen one: days of login, cards drawn or days of
// recharge. It also keeps the page's counter of those.
class KovActivityDrawCard : public engine::Layer {
public:
    static KovActivityDrawCard* create(const KovActivity& event, KovRichLayer& page);
    bool init(const KovActivity& event, KovRichLayer& page);

    void switchToIndex(int index);  // from 0; nothing for one without a task

private:
    void showCounter();
    void showTabs();
    void showRewards(const KovTask& task);
    std::string captionOf(int index) const;

    const KovActivity* event_ = nullptr;
    int selected_ = 0;
    engine::ScrollView* tabs_ = nullptr;
    engine::Node* rewards_ = nullptr;

    // Of the page. The words around the counter are those of the card draws alone.
    engine::Ref<engine::Label> count_;
    engine::Ref<engine::Node> beforeCount_, afterCount_, allDrawn_;
};
