/*
 * Builds the landscape of one chapter as a node: background, a button for each field, and the
 * marks that guide the player. init() walks the chapter's fields once; addField() picks picture
 * and tap behaviour from a field's type and status, and init() then hangs stars, rings and the
 * arrow on the button it gets back. Taps go through tapped_, which retire() empties while the node
 * may still be on the screen. Nothing here follows later changes of a field, so a changed status
 * needs a new scenery.
 */
#include "Classes/campaign/map/ChapterScenery.h"

#include "Classes/campaign/map/ChapterLook.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr Spot kStars{{0, -8}, {0.5f, 0}, 0, Node::kNoTag, {0.5f, 0}};
constexpr float kArrowIntoBuilding = 17, kArrowIntoMarker = 25, kArrowScale = 1.2f, kArrowFrame = 0.3f;
constexpr float kRingScale = 0.7f;
constexpr int kMarkZ = 1;

// Each ring turns by its degrees once a second without end, so the middle one runs against the
// other two at twice their speed.
constexpr struct {
    const char* picture;
    float degrees;  // a second
} kRings[] = {{"Public_V2_Guid_Quan1.png", 90}, {"Public_V2_Guid_Quan2.png", -180}, {"Public_V2_Guid_Quan3.png", 90}};

// The tutorial leads through the first chapter, and comes back to its third field to sweep it.
constexpr int kFieldGuides[] = {1340029, 1340069, 1340039, 1340040, 1340052, 1340064, 1340067, 1340068, 1340077};
constexpr size_t kSweptField = 2;

// Gives 0 where the tutorial has no guide: outside the first normal chapter, past the end of the
// list, or on a field that isn't available. The field at place 2 keeps its guide in any status,
// since sweeping comes after it has been passed.
static int guideOf(const KovChapter& chapter, size_t place) {
    if (chapter.getnType() != KovChapterType::normal || chapter.getnIndex() != 1 || place >= std::size(kFieldGuides))
        return 0;
    return place == kSweptField || chapter.fields[place]->curStatus() == BFStatus::available ? kFieldGuides[place] : 0;
}

static void addStars(Node* button, const KovBattleField& field, const ChapterLook& look) {
    Sprite* const ground = placePicture(button, look.starGround, kStars);
    for (int i = 0; i < field.getnMaxStars(); ++i) {
        Sprite* const star = createPicture(i < field.getnCurStars() ? "Dung_Star.png" : "Dung_StarGray.png");
        // Counts from the middle of the row: three stars get -1, 0 and 1, two get -0.5 and 0.5,
        // each times the width of a star.
        const float fromMiddle = static_cast<float>(i) - static_cast<float>(field.getnMaxStars() - 1) / 2;
        place(ground, star, middle({fromMiddle * designSize(star).width, 0}));
    }
}

// Beside the button and not on it, so that no other field covers the mark.
static void placeMark(Node* mark, const Node& button, float y, Point anchor) {
    // Needs a button that already has a parent and stands on its lower left corner, as addField()
    // leaves it. Half the width then leads to its middle.
    mark->setAnchor(anchor);
    mark->setPosition(button.position() + Point{button.contentSize().width / 2, y});
    button.parent()->addChild(mark, kMarkZ);
}

static void addRings(const Node& button) {
    for (const auto& [picture, degrees] : kRings) {
        Sprite* const ring = createPicture(picture);
        ring->setScale(kRingScale);
        ring->run(forever(rotateBy(1, degrees)));
        placeMark(ring, button, button.contentSize().height / 2, {0.5f, 0.5f});
    }
}

ChapterScenery* ChapterScenery::create(const KovChapter& chapter, int targetId, Node* overlay, FieldHandler tapped) {
    return make<ChapterScenery>(chapter, targetId, overlay, std::move(tapped));
}

bool ChapterScenery::init(const KovChapter& chapter, int targetId, Node* overlay, FieldHandler tapped) {
    tapped_ = std::move(tapped);
    const ChapterLook& look = lookOf(chapter.getnType());
    placePicture(this, chapter.getsBgImage(), {{}, {0, 0}});
    const Node* next = nullptr;
    float arrowDepth = 0;
    for (size_t i = 0; i < chapter.fields.size(); ++i) {
        KovBattleField& field = *chapter.fields[i];
        const bool isRepeatable = field.getnType() == BFType::repeatable;
        const bool isPassed = field.curStatus() == BFStatus::passed;
        KovMovableSprite* const button = addField(field);
        button->SetMenuId(guideOf(chapter, i), overlay);
        if (isRepeatable && isPassed) addStars(button, field, look);
        // A one-time field loses its rings once it is passed, because it can't be fought again. A
        // repeatable one keeps them.
        if (field.getnId() == targetId && (isRepeatable || !isPassed)) addRings(*button);
        if (field.curStatus() != BFStatus::available) continue;
        // With several available fields the last in the chapter's order gets the arrow.
        next = button;
        arrowDepth = isRepeatable ? kArrowIntoBuilding : kArrowIntoMarker;
    }
    if (!next) return true;
    Sprite* const arrow = createLooping(look.arrow, kArrowFrame);
    arrow->setScale(kArrowScale);
    // The arrow stands on its lower end, and its depth is taken off the button's height so that it
    // dips into the picture: 17 design units into a building, 25 into a marker.
    placeMark(arrow, *next, next->contentSize().height - scaled(arrowDepth), {0.5f, 0});
    return true;
}

KovMovableSprite* ChapterScenery::addField(KovBattleField& field) {
    const auto picture = [&field](const char* name, bool isGrey = false) {
        return createPicture("Image/Dungeons/BattleField/" + formatText(name, {field.getsImage()}), isGrey);
    };
    const BFStatus status = field.curStatus();
    // Repeatable fields answer unless they are not available, even after a win. One-time fields
    // answer only until they are passed, which is why the second branch takes it back.
    bool answers = status != BFStatus::notAvailable;
    KovMovableSprite* const button = KovMovableSprite::create();
    if (field.getnType() == BFType::repeatable) {
        button->setImage(picture("BFBuilding_%s.png", !answers), nullptr, true);
    } else if (status == BFStatus::passed) {
        button->setImage(picture("BF%s_Clear.png"));
        answers = false;
    } else {
        button->setImage(picture("BF%s_Open.png", !answers), answers ? picture("BF%s_Select.png") : nullptr);
    }
    button->setClickEvent(answers ? this : nullptr, [this, &field] {
        // Runs a copy, because the handler may retire or replace this scenery, and that would
        // destroy tapped_ in the middle of its own call. After retire() the copy is empty and the
        // tap does nothing. The field is held by reference and must outlive the button.
        if (const FieldHandler tapped = tapped_) tapped(field);
    });
    const Point at{static_cast<float>(field.getnOffsetX()), static_cast<float>(field.getnOffsetY())};
    place(this, button, {at, {0, 0}, 0, field.getnId()});
    return button;
}
