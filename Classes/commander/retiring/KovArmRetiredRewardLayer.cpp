/*
 * Asks whether the chosen soldiers should retire, showing their joint reward, and later shows the
 * same reward as a notice of success. Confirming just sends the request and leaves the popup open;
 * messages about the soldiers then lead to `retiredSucceed`, which rebuilds the panel once all of
 * them have gone. The list of ids also tells the two stages apart: it is emptied when the notice
 * appears.
 */
#include "Classes/commander/retiring/KovArmRetiredRewardLayer.h"

#include <algorithm>

#include "Classes/framework/screens/TouchBlock.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/lists/Grid.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kPanel{669, 510}, kNoticePanel{669, 476}, kRewardFrame{600, 260};
constexpr float kNoteBelowTop = 98, kRewardsBelowTop = 250, kLowerNote = 108, kButtons = 52;
constexpr Grid::Layout kList{{600, 244}, 2, {240, 81}, {96, 4}};
constexpr Spot kPicture{{0, 0}, {0, 0}}, kCount{{86, 36}, {0, 0.5f}};
constexpr float kPictureScale = 0.8f;
constexpr Lettering kCountLetters{24, {238, 227, 163}};

KovArmRetiredRewardLayer* KovArmRetiredRewardLayer::create(std::vector<std::string> guids) {
    return make<KovArmRetiredRewardLayer>(std::move(guids));
}

bool KovArmRetiredRewardLayer::init(std::vector<std::string> guids) {
    vRetireIds = std::move(guids);
    // The reward is worked out now, while the soldiers are still there, and kept: the notice shows
    // it again after they have retired.
    reward_ = getRetireReward(vRetireIds);
    initPanel(KovLayerIndex::armRetiredReward, kPanel, text("Batel_GetReward"));
    addRewardList(text("S_Retired_Hint0"));
    addNote(text("S_Retired_Hint1"), kLowerNote);
    addQuestion([this] { close(); },
                [this] { KovProtagonistManager::sharedInstance()->onDeleteSoldier_Req(vRetireIds); }, kButtons);
    addChild(TouchBlock::againstDoubleTap());  // the answer lies below the button that asks

    // When the line breaks within the answer, only the next list tells that they have retired.
    for (const char* news : {"MSG_Retired_Refresh", "MSG_SLOR_ListUpdate"})
        notifications().observe(this, news, [this](Object*) { retiredSucceed(); });
    return true;
}

void KovArmRetiredRewardLayer::shouldClose() { close(); }

// Two in a row, the dollars last; alone, they stand in the middle row.
void KovArmRetiredRewardLayer::addRewardList(const std::string& note) {
    const std::vector<std::pair<int, int>> items(reward_.mapRewardItems.begin(), reward_.mapRewardItems.end());
    // Three items take indices 0 to 2 and the dollars 3, four entries in two rows. With no items
    // the dollars get index 2, the start of the second row, and entries 0 and 1 stay empty.
    const int dollarsAt = items.empty() ? kList.columns : static_cast<int>(items.size());
    // The grid keeps this function after the method has returned, so it captures copies and no
    // references to locals.
    const auto fill = [items, dollarsAt, dollars = reward_.nCoin](Node& entry, int index) {
        // An entry may come back for another index, so its old content goes first; otherwise
        // pictures and counts would pile up.
        entry.removeAllChildren();
        const bool isItem = static_cast<size_t>(index) < items.size();
        if (!isItem && index != dollarsAt) return;
        const auto [item, count] = isItem ? items[static_cast<size_t>(index)] : std::pair(0, dollars);
        Node* const picture =
            isItem ? static_cast<Node*>(createItem(item)) : createPicture("Public_V2_Func_MeiYuan.png");
        picture->setScale(kPictureScale);
        place(&entry, picture, kPicture);
        placeLabel(&entry, "X " + std::to_string(count), kCountLetters, kCount);
    };
    Grid* const list = Grid::create<Node>(kList, {[dollarsAt] { return dollarsAt + 1; }, Node::create, fill});

    // Heights are measured down from the panel's top, so the same list suits both stages: the note
    // lies at 412 on a panel 510 high and at 378 on one of 476.
    const float top = designSize(pPanel).height;
    addNote(note, top - kNoteBelowTop);
    place(addFrame(kRewardFrame, top - kRewardsBelowTop), list, middle());
    list->reload();
}

void KovArmRetiredRewardLayer::retiredSucceed() {
    // Either message may come first, or both. If one of three soldiers is still there, the
    // question stays. The test for an empty list is needed because `all_of` is true for no
    // elements: without it, a second message would build the notice again.
    if (vRetireIds.empty() || !std::all_of(vRetireIds.begin(), vRetireIds.end(), hasRetired)) return;
    vRetireIds.clear();
    beginAnew(kNoticePanel, text("S_Retired_Title1"));
    addRewardList(text("S_Retired_Hint3"));
    addOk(text("OK_Btn"), [this] { close(); });
}
