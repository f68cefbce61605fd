#pragma once
#include "Classes/player/items/KovProp.h"
#include "Classes/ui/Place.h"

// The tall panel that presents one item, for screens to add their facts and buttons to. Lengths are design pixels.

inline constexpr engine::Size kItemPane{425, 540};
inline constexpr engine::Point kItemInfo{kItemPane.width / 2, 334};  // below the icon

engine::Node* createPaneFrame();
engine::Node* createItemPane(const KovProp& item);  // its frame, with the item's name and icon

// A caption and its number, from `at` to the right; answers the number.
engine::Label* placeFact(engine::Node* parent, const std::string& caption, int number, engine::Point at,
                         bool isDollars = false);

// What there is to say about an item, 380 wide and as high as it needs: the values of gear or else the description,
// and below them its info. It hangs from the middle of its upper edge.
engine::Node* placeItemInfo(engine::Node* parent, const KovProp& item, engine::Point top);
