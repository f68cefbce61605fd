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

    engine::Label* getpDefultFont() const { return pDefultFont; }
    engine::Label* getpCursorTTF() const { return pCursorTTF; }

    KOV_PROPERTY(bool, bIsNumber)            // what is added has to begin with a digit
    KOV_PROPERTY(bool, bIsSimple)            // only letters and digits of ASCII
    KOV_PROPERTY(int, nLimitFontCount, -1)   // characters; -1: no limit
    KOV_PROPERTY(int, nLimitFontCount1, -1)  // bytes; -1: no limit

    // Sets a text that the first thing typed replaces. Who deletes first goes on with what is left.
    void offer(const std::string& text);
    void insertText(const char* text, size_t length) override;  // a line end behind it closes the keyboard
    void setText(const std::string& shown) override;
    void keyboardWillShow() override;
    void keyboardDidHide() override;

    engine::Size getm_ShowSize() const { return m_ShowSize; }  // its place; what is longer scrolls

protected:
    static constexpr float kCaretGap = 2;  // from the letter before to the caret's middle, design pixels

    // In points. A font size of 0 fits one line to the height.
    bool init(engine::Size showSize, const std::string& font, float fontSize, engine::Color color = {});

    virtual void insert(const std::string& added) = 0;  // at the caret
    virtual void arrange() = 0;  // text and caret in their places, whenever one of them may have changed

private:
    std::string kept() const;                                     // of the text, once something is typed
    bool CheckCanContinueInput(const std::string& added) const;   // by the limit of characters
    bool CheckCanContinueInput1(const std::string& added) const;  // by that of bytes
    bool accepts(const std::string& added) const;
    void showCaret();
    void updateCursor1();  // one blink
    void tell(bool isOpen);

    std::string offered_;  // until something is typed
    engine::Size m_ShowSize;
    engine::Ref<engine::Label> pDefultFont, pCursorTTF;
    engine::Weak<engine::Object> pCallObj;
    std::function<void(bool)> pCallFuncND;
};
