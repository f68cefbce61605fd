#pragma once
#include <vector>

#include "Classes/main/KovMainButton.h"

// The menu of the main scene, which folds out of the screen's lower left corner. Open, it darkens all that lies below
// it, and a touch there folds it up.
class MainMenu : public engine::Layer {
public:
    static MainMenu* create();
    bool init();

    void close();  // without a sound, and at once out of the way of the screen that it has opened
    bool isOpen() const { return isOpen_ && !isMoving(); }
    bool isMoving() const { return framesLeft_ > 0; }

private:
    void onMenuButton();
    void toggle();
    void checkMenuNotify();  // whether the folded menu hides news
    void showToggle();
    void placeEntries();
    void deaccelerateScrolling();

    engine::Ref<engine::ColorLayer> mask_;
    engine::Ref<engine::Layer> container_;
    std::vector<engine::Ref<KovMainButton>> entries_;
    engine::Ref<KovMovableSprite> toggle_;
    engine::Ref<engine::Sprite> redPoint_;
    bool isOpen_ = false;
    int framesLeft_ = 0;
};
