#pragma once
#include <string>

#include "Classes/framework/time/KovCountDown.h"
#include "engine/text/Label.h"

// As "26:05:09". After a pause the time may be long over; nobody wants to read a negative one.
std::string clockText(int seconds);

// A text that shows the hours, minutes and seconds left of a time, and counts them down while it is on the stage.
class KovCDLabel : public engine::Label {
public:
    static KovCDLabel* createWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                                     engine::Size dimensions = {}, engine::HAlign horizontal = engine::HAlign::left,
                                     engine::VAlign vertical = engine::VAlign::top);
    static KovCDLabel* create(const std::string& text, const engine::TextStyle& style);  // null without its font

    void start(int seconds);
    void onExit() override;

private:
    void onCD() { show(countDown->getRestTime()); }
    void show(int seconds) { setText(clockText(seconds)); }

    engine::Ref<KovCountDown> countDown;
};
