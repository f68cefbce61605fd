#pragma once
#include <functional>
#include <string>

#include "Classes/framework/data/Property.h"
#include "engine/text/TextField.h"

// What is typed into a field, with its blinking caret and the placeholder of an empty one. It refuses what the field
// isn't meant for, always as a whole, and tells its screen when the keyboard comes and goes.
class TypedText : public engine::TextField {
public:
    // Called when the keyboard has opened for this text and when it has closed, for as long as `owner` lives: the
    // moment to move a panel out of its way.
    void setpCallFuncND(engine::Object* owner, std::function<void(bool isOpen)> call);

    engine::Label* getpDefultFont() const { return placeholder_; }
    engine::Label* getpCursorTTF() const { return caret_; }

    KOV_PROPERTY(bool, bIsNumber)            // what is added has to begin with a digit
    KOV_PROPERTY(bool, bIsSimple)            // only letters and digits of ASCII
    KOV_PROPERTY(int, nLimitFontCount, -1)   // characters; -1: no limit
    KOV_PROPERTY(int, nLimitFontCount1, -1)  // bytes; -1: no limit

    void insertText(const char* text, size_t length) override;  // a line end behind it closes the keyboard
    void setText(const std::string& shown) override;
    void keyboardWillShow() override;
    void keyboardDidHide() override;

    engine::Size showSize() const { return showSize_; }  // its place; what is longer scrolls

protected:
    static constexpr float kCaretGap = 2;  // from the letter before to the caret's middle, design pixels

    // In points. A font size of 0 fits one line to the height.
    bool init(engine::Size showSize, const std::string& font, float fontSize, engine::Color color = {});

    virtual void insert(const std::string& added) = 0;  // at the caret
    virtual void arrange() = 0;  // text and caret in their places, whenever one of them may have changed

private:
    bool accepts(const std::string& added) const;
    void showCaret();
    void tell(bool isOpen);

    engine::Size showSize_;
    engine::Ref<engine::Label> placeholder_, caret_;
    engine::Weak<engine::Object> owner_;
    std::function<void(bool)> call_;
};
