#pragma once
#include "engine/nodes/Node.h"

class KovActivity;
class KovMovableSprite;

// The two events whose one task is a gift for a recharge: its rewards in a strip, and a button that fetches them or
// asks for the recharge. Both fill `box`, and stay empty without such a task or without rewards.

void initFirstRecharge(const KovActivity& event, engine::Node* box, KovMovableSprite* button);
void showRechargeCount(const KovActivity& event, const KovActivity& day, engine::Node* box);
