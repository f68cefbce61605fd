#pragma once
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

// The way into a guild: the list of those that may be joined, the founding of a new one, and the search by name.
class KovGuildApplyLayer : public KovBaseView {
public:
    static KovGuildApplyLayer* create();
    bool init();

    void willShow() override;

private:
    void onTabBtnClick(int tab);

    HeldSheets sheets_{"i18n/Image/Guild/Guild.plist"};
    engine::Node* content_ = nullptr;  // holds the page of the open tab
};
