#pragma once
#include <functional>
#include <vector>

#include "Classes/framework/screens/KovBaseView.h"
#include "engine/text/Label.h"

class Grid;
class KovProp;
class Tabs;

// The bag: the player's items by tabs, and beside them a pane with the one that he has chosen, from which it is sold,
// used or composed.
class KovPackLayer : public KovBaseView {
public:
    static KovPackLayer* create();
    bool init();

    void willShow() override;
    void willHide() override;

protected:
    using Items = std::vector<const KovProp*>;
    struct Tab {
        const char* title;  // a text id
        std::function<Items()> items;
    };

    bool initWithTabs(KovLayerIndex index, std::vector<Tab> tabs);

    bool soundsOnChoice = true;

private:
    void buildList();
    void switchToTab();
    void reloadPropList();
    void onPropUpdate();
    void onPropClick(const KovProp& item);

    void switchToProp(const KovProp* item);  // null closes the pane
    void fillPane(engine::Node* pane);
    void switchToComposeProp(engine::Node* pane);
    void onSellButton();
    void onDetailButton();
    void onComposeButton();

    std::vector<Tab> tabs_;
    Items items_;
    const KovProp* selected_ = nullptr;
    Tabs* tabButtons_ = nullptr;
    Grid* grid_ = nullptr;
    engine::Node* detailLayer_ = nullptr;
    engine::Label *invitation_ = nullptr, *emptyWords_ = nullptr;
};
