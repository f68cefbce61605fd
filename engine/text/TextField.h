#pragma once
#include <string>

#include "engine/input/Input.h"
#include "engine/text/Label.h"

namespace engine {

// A label that can be typed into. It shows its placeholder while empty and stars for a password; `getString` is what
// was typed. Limits and carets are its heirs' affair.
class TextField : public Label, public KeyboardDelegate {
public:
    static TextField* create(const std::string& placeholder, const TextStyle& style);
    bool init(const std::string& placeholder, const TextStyle& style);

    virtual bool attachWithIME();
    virtual bool detachWithIME();

    const std::string& getString() const { return typed_; }
    virtual void setString(const std::string& text);
    void setTextColor(Color color) override;  // of what was typed
    void setPassword(bool hidden);

    void insertText(const char* text, size_t length) override;  // a line end closes the keyboard
    void deleteBackward() override;

    void onExit() override;  // gives the keyboard back

protected:
    ~TextField() override = default;

    void refresh();  // shows the typed text, stars or the placeholder

private:
    std::string typed_, placeholder_;
    Color textColor_;
    bool password_ = false;
};

}  // namespace engine
