#pragma once
#include "Classes/campaign/KovDungeon.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

// The dungeons of one type, each a building in a landscape. An open one offers its difficulties, a closed one tells
// when it opens.
class KovDungeonLayer : public KovBaseView {
public:
    static KovDungeonLayer* create(DungeonType type);
    bool init(DungeonType type);

private:
    void onDungeonUpdate();
    static void onEnterButton(KovDungeon& dungeon);

    const HeldSheets sheets_{"i18n/Image/Arena/Arena.plist"};
    DungeonType type_ = DungeonType::resource;
    engine::Node* buttons_ = nullptr;
};
