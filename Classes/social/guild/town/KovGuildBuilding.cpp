/*
 * Turns one table row into a picture, a blinking picture, an animated figure or a button, by the
 * row's type. A figure, alone or as the face of a button, drives itself: showAnimation starts a
 * play or a rest, and the skeleton's end callback or a timer calls it again. playsLeft_ carries
 * the count from one call to the next.
 */
#include "Classes/social/guild/town/KovGuildBuilding.h"

#include "engine/actions/Action.h"
#include "engine/base/Random.h"
#include "engine/base/Scheduler.h"

using namespace engine;

static const std::string kFolder = "Image/MainScene/Building/";
constexpr float kFade = 1;                                              // seconds
constexpr Spot kTitlePlate{{}, {0.5f, 0}, 5, Node::kNoTag, {0.5f, 0}};  // within the button, so that it can be tapped
constexpr Lettering kTitle{22, {255, 255, 255}, 2, {23, 43, 70}, -2};

KovGuildBuilding* KovGuildBuilding::create(const TableRow& row) { return make<KovGuildBuilding>(row); }

bool KovGuildBuilding::init(const TableRow& row) {
    // Read before the switch, since addButton gives a title only to a building that is open.
    isOpen_ = row.b("IsOpen");
    switch (row.i("Type")) {
        case picture:
            placePicture(this, kFolder + row.s("Name") + ".png", {{}, {0, 0}});
            return true;
        case blinking:
            placePicture(this, kFolder + row.s("Name") + ".png", {{}, {0, 0}})
                ->run(forever(sequence({fadeOut(kFade), fadeIn(kFade)})));
            return true;
        case decoration:
            addChild(createFigure(row, {}));
            return true;
        case building:
            addButton(row);
            return true;
        default:
            return false;
    }
}

void KovGuildBuilding::addButton(const TableRow& row) {
    Sprite* const pressed = createPicture(kFolder + row.s("Name") + "_S.png");
    // A figure takes the pressed picture's size, so that both faces of the button cover the same
    // area.
    Node* const normal = row.s("Atlas").empty() ? createPicture(kFolder + row.s("Name") + "_N.png")
                                                : createFigure(row, pressed->contentSize());
    button_ = KovMovableSprite::create();
    button_->setImage(normal, pressed);
    addChild(button_);
    if (isOpen_) setTitle(row.s("Title"));
}

void KovGuildBuilding::setTitle(const std::string& title) {
    placeLabel(placePicture(button_, "Main_TitleBg.png", kTitlePlate), title, kTitle, middle());
}

// --- what moves ---

static std::pair<int, int> rangeOf(const std::vector<int>& numbers) {
    // Fewer than two numbers count as none: a lone 5 gives 0 and 0.
    return numbers.size() < 2 ? std::pair(0, 0) : std::pair(numbers[0], numbers[1]);
}

static int pick(std::pair<int, int> range) {
    const auto [least, end] = range;
    // 3 and 5 give 3 or 4. The test also keeps the remainder from dividing by zero: 3 and 3 give
    // 3.
    return end > least ? least + static_cast<int>(randomNumber() % static_cast<unsigned>(end - least)) : least;
}

// It stands on the middle of the ground's lower edge.
Node* KovGuildBuilding::createFigure(const TableRow& row, Size ground) {
    Node* const place = Node::create();
    place->setContentSize(ground);
    skeleton_ = Skeleton::create(kFolder + "ani.json", kFolder + "ani.atlas", scaled(1.0f));
    if (!skeleton_) return place;
    skeleton_->setPosition(Point{ground.width / 2, 0} + scaled(Point{row.f("AtlasX"), row.f("AtlasY")}));
    place->addChild(skeleton_);

    animation_ = row.s("Atlas");
    restTime_ = rangeOf(row.numbers("StaticTime", ','));
    playCount_ = rangeOf(row.numbers("DynamicTime", ','));
    skeleton_->onEnd = [this](int, const std::string&) { showAnimation(); };
    showAnimation();
    return place;
}

void KovGuildBuilding::showAnimation() {
    const bool rests = restTime_ != Range() || playCount_ != Range();
    // playsLeft_ starts at 0, so a figure with ranges rests first. If pick then answers 2, the
    // next two calls play once each and the third rests again, overwriting the -1 that the
    // decrement left. Without ranges the animation loops and nothing is counted.
    if (!rests || playsLeft_-- > 0) return void(skeleton_->setAnimation(0, animation_, !rests));
    skeleton_->setAnimation(0, animation_ + "2", true);
    playsLeft_ = pick(playCount_);
    scheduler().once(this, "rest", static_cast<float>(pick(restTime_)), [this] { showAnimation(); });
}
