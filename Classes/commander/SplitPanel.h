#pragma once
#include <string>

#include "Classes/ui/Place.h"

// The framed panel of the commander's views: a lit side to choose on, and a dark one that tells of the choice.
class SplitPanel : public engine::Node {
public:
    // Fills a view's root layer, below the main scene's bars.
    static SplitPanel* placeOn(engine::Node* root, const std::string& titlePicture);
    bool init(const std::string& titlePicture);

    void setSplit(float x);  // design pixels from its left edge

private:
    engine::Node *lit_ = nullptr, *divider_ = nullptr;
};
