/*
 * Builds a framed list of captions and values about the player's stamina as it stands at the
 * moment of the call. One function gathers the rows, the other sizes the frame by their number and
 * writes them from the top down. Nothing here updates itself, so whoever wants a running clock
 * must take the panel away and place a new one.
 */
#include "Classes/main/bars/StaminaPanel.h"

#include <string>
#include <utility>
#include <vector>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/framework/time/KovCDLabel.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Clock.h"

using namespace engine;

constexpr float kWidth = 270, kMargin = 10, kRow = 28;
constexpr float kLetters = 20;
constexpr Color kCaption{201, 254, 255}, kValue{255, 255, 255};

using Rows = std::vector<std::pair<std::string, std::string>>;

static Rows rows() {
    const KovStamina& stamina = *KovProtagonistManager::sharedInstance()->getpStamina();
    const std::tm now = wallClock().local();
    Rows rows = {
        {text("Stamina_Current_Time"), clockText(now.tm_hour * 3600 + now.tm_min * 60 + now.tm_sec)},
        {text("Stamina_Has_Buy"), formatText("%d/%d", {stamina.getnHasBuyCount(), stamina.getnTotalBuyCount()})},
    };
    // An interval of zero or less leaves out the rows about coming back, which also keeps the
    // remainder below from dividing by zero.
    const int interval = KovJsonManager::getGlobalConfig("AutoAddStaminaTime").i();
    if (stamina.getnCurrStamina() >= stamina.getnCurrMaxStamina()) {
        rows.push_back({text("Stamina_Full"), ""});
    } else if (interval > 0) {
        const int untilFull = stamina.getnTotalCoolTime();
        // At 360 seconds a point and 800 seconds until full, the next point is 800 % 360 = 80
        // seconds away.
        rows.push_back({text("Stamina_Next_Return"), clockText(untilFull % interval)});
        rows.push_back({text("Stamina_All_Return"), clockText(untilFull)});
        rows.push_back({text("Stamina_Return_Per_Time"), text("Stamina_Return_Min", interval / 60)});
    }
    return rows;
}

Node* placeStaminaPanel(Node* parent, const Spot& spot) {
    const Rows all = rows();
    const float height = kRow * static_cast<float>(all.size()) + 2 * kMargin;
    Node* const panel = placeNineSlice(parent, "Image/Public/BG/Public_ShuoMingKuang.png", {kWidth, height}, spot);
    // The middle of the top row, as y grows upwards: five rows make a height of 160 and start at
    // 136.
    float y = height - kMargin - kRow / 2;
    for (const auto& [caption, value] : all) {
        placeLabel(panel, caption, {kLetters, kCaption}, {{2 * kMargin, y}, {0, 0.5f}});
        placeLabel(panel, value, {kLetters, kValue}, {{kWidth - 2 * kMargin, y}, {1, 0.5f}});
        y -= kRow;
    }
    return panel;
}
