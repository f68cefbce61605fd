/*
 * Lays out a row of buttons with two faces each and moves the selection among them. A tap passes
 * the gate, plays the sound and calls `open`, which selects the tab and then reports it; calling
 * `open` directly skips the gate and the sound.
 */
#include "Classes/ui/lists/Tabs.h"

#include "Classes/framework/device/KovSoundManager.h"

using namespace engine;

constexpr float kMargins = 20;  // beside a title

static Node* createFace(const TabLook::Face& face, const std::string& title) {
    Sprite* const picture = createPicture(face.picture);
    if (face.mark) placePicture(picture, face.mark, middle());
    fitWidth(placeLabel(picture, title, face.lettering, middle(face.words)), designSize(picture).width - kMargins);
    return picture;
}

Tabs* Tabs::create(const TabLook& look, const std::vector<std::string>& titles, Point step, Opened opened) {
    return make<Tabs>(look, titles, step, std::move(opened));
}

bool Tabs::init(const TabLook& look, const std::vector<std::string>& titles, Point step, Opened opened) {
    opened_ = std::move(opened);
    for (const std::string& title : titles) {
        const int tab = static_cast<int>(buttons_.size());
        KovMovableSprite* const button = buttons_.emplace_back(KovMovableSprite::create());
        button->setImage(createFace(look.shut, title), createFace(look.open, title));
        // The gate is read at the tap, so it may be set after creation; the sound is copied, so
        // `look` need not outlive this call.
        button->setClickEvent(this, [this, tab, sound = look.sound] {
            if (mayOpen_ && !mayOpen_(tab)) return;
            KovSoundManager::sharedInstance()->PlaySoundEffect(sound);
            open(tab);
        });
        place(this, button, {step * static_cast<float>(tab), {0, 0}});
    }
    return true;
}

void Tabs::open(int tab) {
    if (current_ >= 0) button(current_).setSelected(false);
    // `current_` changes before the callback runs, so `current()` already answers the new tab
    // there.
    button(current_ = tab).setSelected(true);
    opened_(tab);
}
