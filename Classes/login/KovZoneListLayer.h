#pragma once
#include <string>
#include <vector>

#include "Classes/framework/screens/Screen.h"
#include "Classes/login/KovLoginData.h"

namespace engine {
class ScrollView;
}
class KovMovableSprite;

// The game servers to choose from, by pages; the first tab has those that the player knows. It ends with
// "MSG_LG_Refresh".
class KovZoneListLayer : public Screen {
public:
    static KovZoneListLayer* create();
    bool init();

private:
    using Zones = std::vector<KovZoneData>;

    void initBG();
    void setTabLayer(engine::Node* background);
    void onHistoryTabClick(KovMovableSprite* tab);
    void onOtherTabClick(KovMovableSprite* tab, size_t page);
    void selectedTab(KovMovableSprite* tab, const Zones& zones);
    void setServerLayer(const Zones& zones);
    void placeServer(const KovZoneData& zone, engine::Point at);
    void onServerClick(const KovZoneData& zone);
    void onCloseClick();

    // Copies, for a new list may come while this one is shown.
    std::vector<KovZoneDataGroup> pages_;
    Zones history_;

    engine::Ref<KovMovableSprite> tab_;  // the open one
    engine::Ref<engine::ScrollView> servers_;
};
