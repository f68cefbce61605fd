#pragma once
#include <string>

#include "engine/nodes/Node.h"

class KovIcon;
class KovSignData;

// What the calendar and its reward popup share.

KovIcon* createGiftIcon(const KovSignData& day);  // with the amount; empty for an item that no table knows
engine::Node* createNumberLine(const std::string& before, int number, const std::string& after, engine::Color words,
                               engine::Color digits);
