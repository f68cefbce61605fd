#pragma once
#include <optional>

#include "Classes/framework/Features.h"

// The events that the city announces. The store's reviewers see none of them.
namespace Activities {

constexpr int kContinuousLogin = 2, kFirstRecharge = 4;  // types
constexpr int kUnderWay = 1, kDone = 2, kRewarded = 3;   // what a task can be

std::optional<ActivityNews> byId(int id);
std::optional<ActivityNews> byType(int type);  // the first

}  // namespace Activities
