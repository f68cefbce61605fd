#pragma once
#include <optional>

#include "Classes/campaign/KovChapter.h"
#include "Classes/framework/MapTarget.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

class ChapterScenery;

// The map of a chapter, with the ways to its neighbours and to the other list. Opened from the carousel it moves the
// campaign's selection along; a player whom another screen has sent on an errand moves a second one, so that the
// carousel keeps its place.
class KovBattleFieldLayer : public KovBaseView {
public:
    static KovBattleFieldLayer* create(KovChapter& chapter, std::optional<MapTarget> errand = {});
    bool init(KovChapter& chapter, std::optional<MapTarget> errand);

    void willShow() override;

private:
    enum class Arrival { atOnce, fromLeft, fromRight };

    void switchToChapter(KovChapter& chapter, Arrival arrival = Arrival::atOnce);
    void switchToLevel(KovChapterType type);
    void select() const;                    // the chapter that is shown
    KovChapter* neighbour(int step) const;  // or null
    bool putsOffNews();                     // while it is covered, until it shows again
    void onDataUpdate();
    void onErrandUpdate();

    void rebuild();
    void addSwitch();
    void addPageButton(int step);
    void showDestination();

    void onLeftButton();
    void onRightButton();
    void onDetailButton(KovBattleField& field);

    HeldSheets sheets_{"i18n/Image/Dungeons/Dungeons.plist", "Image/Dungeons/Dungeons.plist"};
    std::optional<MapTarget> errand_;
    KovChapter* chapter_ = nullptr;
    bool wasClear_ = false;  // when it was built
    bool isStale_ = false;   // something has changed while another screen covered it

    engine::Ref<engine::Node> map_, strip_, controls_, destination_;  // the strip slides, with the sceneries on it
    engine::Ref<ChapterScenery> scenery_, leaving_;
};

void openBattleFieldMap(const MapTarget& target);
