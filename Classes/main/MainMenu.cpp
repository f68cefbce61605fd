/*
 * Slides a row of feature buttons in and out at the left and darkens the screen behind it.
 * `toggle` flips `isOpen_` at once and starts a "slide" on every frame, in which
 * `deaccelerateScrolling` counts `framesLeft_` down and derives position, visibility and darkness
 * from it. So `isOpen_` is the state aimed at, while `isOpen()` turns true once the slide is over.
 * Until then touches on the button or the mask change nothing.
 */
#include "Classes/main/MainMenu.h"

#include <algorithm>

#include "Classes/framework/Follow.h"
#include "Classes/main/HubSounds.h"
#include "engine/app/Director.h"
#include "engine/base/Scheduler.h"

using namespace engine;
using Id = KovMainButtonId;

constexpr Size kMenu{880, 100};
// The seven entries start from 100 to 760, within the 880 of `kMenu`.
constexpr float kFirstEntry = 100, kEntryStep = 110;
constexpr int kFrames = 10;  // that the menu takes to open or close
constexpr uint8_t kDarkness = 178;
constexpr int kToggleGuide = 1340009;

constexpr Id kEntries[] = {Id::commander, Id::soldiers, Id::scienceSkills, Id::mainTasks,
                           Id::bag,       Id::guild,    Id::ranking};

MainMenu* MainMenu::create() { return make<MainMenu>(); }

bool MainMenu::init() {
    mask_ = ColorLayer::create({0, 0, 0, kDarkness}, director().visibleSize());
    const auto fold = [this](Touch&) {
        if (isOpen_) onMenuButton();
    };
    mask_->listenToTouches({[](Touch&) { return true; }, {}, fold, {}, true});
    addChild(mask_);

    container_ = Layer::create(scaled(kMenu));
    addChild(container_);
    for (const Id id : kEntries) {
        entries_.push_back(KovMainButton::create(id, nullptr));  // the tutorial finds it once the menu is open
        container_->addChild(entries_.back());
    }

    toggle_ = KovMovableSprite::create();
    toggle_->setClickEvent(this, [this] { onMenuButton(); });
    addChild(toggle_);
    redPoint_ = placePicture(toggle_, "Public_Func_HongDian.png", {{}, {1, 1}, 1});
    showToggle();
    toggle_->SetMenuId(kToggleGuide, this);

    follow(this, {"MSG_Task_TaskUpdated", "MSG_SLOR_Updated", "MSG_CMD_Updated"}, [this] { checkMenuNotify(); });
    // With no frames left, this sets the folded state without a slide: the container hidden 880 to
    // the left, the mask off.
    deaccelerateScrolling();
    return Layer::init(scaled(kMenu));
}

void MainMenu::showToggle() {
    const std::string name = isOpen_ ? "Menu_Close" : "Menu_Show";
    toggle_->setImage(createPicture(name + "_N.png"), createPicture(name + "_S.png"));
    // The pictures for open and folded may differ in size, so the point is put on the corner anew.
    redPoint_->setPosition(toggle_->contentSize().width, toggle_->contentSize().height);
    checkMenuNotify();
}

void MainMenu::checkMenuNotify() {
    const auto hasNotify = [](const KovMainButton* entry) { return entry->hasNotify(); };
    redPoint_->setVisible(!isOpen_ && std::any_of(entries_.begin(), entries_.end(), hasNotify));
}

// Hidden ones leave no gap.
void MainMenu::placeEntries() {
    float x = kFirstEntry;
    for (const Ref<KovMainButton>& entry : entries_) {
        // Updated first, as the next line asks for its visibility. With `soldiers` hidden,
        // `scienceSkills` stands at 210.
        entry->update();
        if (!entry->isVisible()) continue;
        entry->setPosition(scaled(x), 0);
        x += kEntryStep;
    }
}

void MainMenu::onMenuButton() {
    if (isMoving()) return;
    play(isOpen_ ? HubSound::fold : HubSound::unfold);
    toggle();
}

void MainMenu::close() {
    // Does nothing while the menu slides, as `isOpen()` is false then.
    if (!isOpen()) return;
    mask_->setVisible(false);
    toggle();
}

void MainMenu::toggle() {
    isOpen_ = !isOpen_;
    if (isOpen_) {
        setZ(z());  // above what came meanwhile
        mask_->setVisible(true);
        placeEntries();
    }
    showToggle();
    framesLeft_ = kFrames;
    scheduler().everyFrame(this, "slide", [this](float) { deaccelerateScrolling(); });
}

// Fast at first, then slower. The darkness goes with it.
void MainMenu::deaccelerateScrolling() {
    framesLeft_ = std::max(0, framesLeft_ - 1);
    // The first frame leaves 9 of 10. Opening, `out` is 1 - 0.81 = 0.19 and the mask's opacity 33;
    // folding, `out` is 0.81 and the opacity 144. With 0 frames left `out` is exactly 1 or 0, and
    // 0 hides the container.
    const float left = static_cast<float>(framesLeft_) / kFrames;
    const float out = isOpen_ ? 1 - left * left : left * left;
    container_->setPosition((out - 1) * scaled(kMenu.width), 0);
    container_->setVisible(out > 0);
    mask_->setOpacity(static_cast<uint8_t>(out * kDarkness));
    if (isMoving()) return;
    scheduler().cancel(this, "slide");
    if (!isOpen_) {
        mask_->setVisible(false);
        toggle_->SetMenuId(kToggleGuide, this);
        return;
    }
    // Done after the last frame, when the entries have reached their places.
    for (const Ref<KovMainButton>& entry : entries_) entry->SetMainGuideMenuId(container_);
}
