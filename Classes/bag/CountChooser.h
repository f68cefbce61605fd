#pragma once
#include <string>

#include "Classes/ui/Place.h"

// How many of something, from one to all that there are, and what they come to in dollars: two lines of a popup.
class CountChooser : public engine::Node {
public:
    static CountChooser* create(const std::string& countCaption, const std::string& priceCaption, int priceOfOne);
    bool init(const std::string& countCaption, const std::string& priceCaption, int priceOfOne);

    void offer(int most, int count);  // as near to that count as there are; none of none
    int count() const { return count_; }

private:
    void onIncreaseButton() { setCount(count_ + 1); }
    void onDecreaseButton() { setCount(count_ - 1); }
    void onMaxButton() { setCount(most_); }
    void setCount(int count);

    int count_ = 0, most_ = 0, priceOfOne_ = 0;
    engine::Label *select_ = nullptr, *price_ = nullptr;
    engine::Node *less_ = nullptr, *more_ = nullptr, *max_ = nullptr;
};
