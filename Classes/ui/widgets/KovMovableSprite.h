#pragma once
#include <functional>
#include <string>

#include "Classes/ui/Place.h"
#include "Classes/ui/guide/KovGuideMenuData.h"
#include "engine/nodes/Layer.h"

// The touch button of every screen. It clicks when the finger lifts on it; a drag that begins on it moves the list
// around it. Nobody needs its sender: handlers are lambdas, called for as long as their target lives.
//
//     placeButton(panel, "Public_Btn_Huang_N.png", {{568, 60}}, [this] { close(); });
class KovMovableSprite : public engine::Layer, public KovGuideMenuData {
public:
    using Handler = std::function<void()>;

    KovMovableSprite() : KovGuideMenuData(static_cast<engine::Node&>(*this)) {}
    static KovMovableSprite* create();
    virtual bool init();

    // The button is as large as `normal`. Pressed it shows `selected`, or `normal` at nine tenths, or simply `normal`.
    void setImage(engine::Node* normal, engine::Node* selected = nullptr, bool shrinkSelected = false);
    engine::Node* getNormalSprite() const { return normal_; }
    engine::Node* getSelectSprite() const { return selected_; }
    // Shown over or under the button while it is selected; null takes it away.
    void setSelectEffect(engine::Node* effect, bool inFront);
    // The pressed look, also by code: a selected button, such as the tab that is open, takes no touches. So does one
    // that has no picture yet.
    void setSelected(bool selected);

    // A null target takes the handler away. A button without any lets touches through.
    void setClickEvent(engine::Object* target, Handler clicked);
    // While it is held, in seconds; then it doesn't click.
    void setRepeatEvent(engine::Object* target, Handler repeated, float delay, float interval);
    // At once when the finger lands, and when it lifts or slides away; such a button doesn't click.
    void setLongPressEvent(engine::Object* target, Handler beginCallback, Handler endCallback);

    // A button finds the list around it by itself. One that only lies over a list is told of it, and of how much of it
    // can be seen where that isn't its size.
    void setScrollLayer(engine::Layer* list) { scrollLayer_ = list; }
    void setScrollViewSize(engine::Size points) { scrollViewSize_ = points; }

    bool onTouchBegan(engine::Touch& touch) override;
    void onTouchMoved(engine::Touch& touch) override;
    void onTouchEnded(engine::Touch& touch) override;
    void onTouchCancelled(engine::Touch& touch) override;

    void showPressed(bool pressed) override { setSelected(pressed); }
    void click() override;

private:
    struct Event {
        engine::Weak<engine::Object> target;
        Handler handler;

        explicit operator bool() const { return target && handler; }
    };
    static void call(Event event);  // a copy: the handler may set another

    bool isFoldedAway() const override;
    bool leadsToCards(int stepId) const override;

    engine::Layer* list() const;
    bool isHit(const engine::Touch& touch) const;
    void letGo();
    void endLongPress();

    engine::Ref<engine::Node> normal_, selected_, effect_;
    engine::Point normalScale_;
    bool shrinks_ = false, isSelected_ = true;

    Event clicked_, repeated_, pressBegan_, pressEnded_;
    float repeatDelay_ = 0, repeatInterval_ = 0;
    engine::Weak<engine::Layer> scrollLayer_;
    engine::Size scrollViewSize_;

    engine::Ref<engine::Touch> touch_;
    engine::Weak<engine::Layer> dragged_;  // the list that this touch has been handed to
    bool mayClick_ = false, hasRepeated_ = false, isLongPressed_ = false;
};

// A button from a sheet's frame or a file. "..._N.png" has its pressed picture in "..._S.png", others shrink. Its words
// stand in the middle and go down with it. Grey means "not now"; it still answers, to say why.
KovMovableSprite* placeButton(engine::Node* parent, const std::string& picture, const Spot& spot,
                              KovMovableSprite::Handler clicked);
KovMovableSprite* placeButton(engine::Node* parent, const std::string& picture, const Spot& spot,
                              const std::string& words, const Lettering& lettering, KovMovableSprite::Handler clicked,
                              bool isGrey = false);
