#pragma once
#include <vector>

#include "Classes/campaign/KovChapter.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

namespace engine {
class MenuItem;
class ScrollView;
}  // namespace engine
class KovMainChapterSprite;
class KovMovableSprite;

// The way into the campaign: the normal or the elite chapters as cards on a carousel. The card in the middle is the
// campaign's selected chapter, which the map goes on with.
class KovMainChapterLayer : public KovBaseView {
public:
    static KovMainChapterLayer* create();
    bool init();

    void willShow() override;
    void willHide() override;

private:
    void addSwitch();
    void switchToLevel(KovChapterType type);
    void reloadData();
    void relocation();
    void snap();
    float position() const;  // of the carousel, in cards
    void onEnterButton();

    HeldSheets sheets_{"i18n/Image/Dungeons/Dungeons.plist", "Image/Dungeons/Dungeons.plist"};
    engine::Ref<engine::ScrollView> carousel_;
    engine::Ref<KovMovableSprite> enter_;
    engine::Ref<engine::MenuItem> normal_, elite_;
    std::vector<KovMainChapterSprite*> cards_;  // one for each chapter; null until it has come into sight
};
