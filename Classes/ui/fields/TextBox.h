#pragma once
#include "Classes/ui/fields/TypedText.h"
#include "engine/nodes/NineSlice.h"

// The frame around typed text. A tap on it opens the keyboard, a tap elsewhere closes it; either goes on to what else
// lies there.
class TextBox : public engine::NineSlice {
public:
    engine::Label* getpDefultFont() const { return text_->getpDefultFont(); }  // the placeholder
    engine::Label* getpCursorTTF() const { return text_->getpCursorTTF(); }    // the caret

protected:
    // Without a picture, or when that is missing, there is no frame. False without a text.
    bool init(const std::string& frameImage, engine::Size size, TypedText* text);
    static engine::Size innerSize(engine::Size size, float marginY = 0);  // what the frame leaves to the text

    virtual bool onTouchBegan(engine::Touch& touch);
    virtual void onTouchMoved(engine::Touch&) {}
    virtual void onTouchEnded(engine::Touch&) {}

private:
    engine::Ref<TypedText> text_;
};
