#pragma once
#include <functional>
#include <string>

class Panel;

// A question that the player answers with yes or no.
namespace KovSelectBox {

using Callback = std::function<void()>;

// The callback of the answer runs once the box has begun to close, so it may open the next one. Without a label the yes
// button says "CONFIRM"; the texts "GotoRecharge", "GotoVIP" and "DF_Name" make it the way there, in place of `ok`.
// A box that doesn't zoom as it closes is gone at once.
Panel* create(const std::string& message, Callback ok, const std::string& okLabel = {}, Callback cancel = {},
              bool zoomClose = true);

// What the player lacks, with the way to get it.
void showGoToRecharge(const std::string& message);
void showGoToVIP(const std::string& message);
void showGoToDollarFactory(const std::string& message);
void showGoToStamina();

}  // namespace KovSelectBox
