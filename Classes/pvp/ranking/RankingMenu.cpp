/*
 * Draws the column of tabs beside the rankings and turns taps into requests. The looks depend on
 * the chosen list, the open tab and the player's level, and rebuild() draws them all anew whenever
 * one of these changes. A tap on a folded tab or on a list only sends a request through the
 * manager; the menu follows when show() is called with the list. Folding the open tab is done at
 * once, without the server.
 */
#include "Classes/pvp/ranking/RankingMenu.h"

#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/pvp/ranking/KovRankingListManager.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

using namespace engine;

// The longest tab unfolded, all of it just fits.
constexpr Size kMenu{216, 470};
// With the four fight lists unfolded, the column takes 3 * 67 for the tabs, 2 * 7 for the gaps and
// 246 for the lists, which is 461 of the 470.
constexpr float kTabHeight = 67, kTabGap = 7, kSubTabHeight = 54, kSubTabGap = 6, kWellWidth = 208;
constexpr Spot kTabSign{{38, 36}}, kTabTitle{{70, 36}, {0, 0.5f}}, kTriangle{{190, 36}};
constexpr float kTabTitleWidth = 104, kSubTabTitleWidth = 172;
constexpr Lettering kOnTab{32, {255, 255, 255}, 2, kNightBlue, -3}, kOnSubTab{26}, kOnChosenSubTab{26, kDarkBrown};
constexpr int kSubTabSound = 136200042, kUnfoldSound = 136200043, kFoldSound = 136200044;

// The index is the tab number of kRankingLists and also the number in the name of the sign's
// picture, so the three have to stay in step.
constexpr const char* kTabTitles[] = {"RankList_Title_JJC", "RankList_Title_Fight", "RankList_Title_Guild"};

// Keeps the order of the table. Callers take front() for the whole tab, so each tab needs at least
// one list.
static std::vector<RankingList> listsOf(int tab) {
    std::vector<RankingList> lists;
    for (const RankingList& list : kRankingLists) {
        if (list.tab == tab) lists.push_back(list);
    }
    return lists;
}

RankingMenu* RankingMenu::create(Type wanted) { return make<RankingMenu>(wanted); }

bool RankingMenu::init(Type wanted) {
    setContentSize(scaled(kMenu));
    nOpenTab = rankingList(wanted).tab;
    // A new level may open lists that are still grey.
    follow(this, {"MSG_LEVEL_Update"}, [this] { rebuild(); });
    return true;
}

void RankingMenu::show(Type type) {
    nCurType = type;
    // If the player has folded the tab, a list that comes anew leaves it folded; nOpenTab is then
    // -1, which matches no tab.
    if (!staysFolded_) nOpenTab = rankingList(type).tab;
    rebuild();
}

int RankingMenu::openLevel(Type type) { return KovJsonManager::getGlobalConfig(rankingList(type).openLevel).i(); }

bool RankingMenu::isOpen(Type type) {
    return KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() >= openLevel(type);
}

bool RankingMenu::checkOpenLevel(Type type) {
    if (!isOpen(type)) KovWarningBox::show(text("RankList_Level_Error", openLevel(type)));
    return isOpen(type);
}

// --- its looks ---

void RankingMenu::rebuild() {
    removeAllChildren();
    float top = kMenu.height;
    for (int tab = 0; tab < static_cast<int>(std::size(kTabTitles)); ++tab) {
        addTab(tab, top);
        top -= kTabHeight + kTabGap;
        // Adding the gap back lets the well begin right under its tab. For the fight tab, top is
        // 322 here, the well starts at 329, and the next tab at 322 - 246 = 76.
        if (tab == nOpenTab) top -= addSubTabs(tab, top + kTabGap);
    }
}

void RankingMenu::addTab(int tab, float top) {
    Sprite* const face = createPicture("RL_Tab.png");
    placePicture(face, formatText("RL_TabSign_%d.png", {tab}), kTabSign);
    fitWidth(placeLabel(face, text(kTabTitles[tab]), kOnTab, kTabTitle), kTabTitleWidth);
    placePicture(face, "RL_SanJiao.png", kTriangle)->setFlippedY(tab != nOpenTab);

    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(face, nullptr, true);
    button->setClickEvent(this, [this, tab] { onTabClick(tab); });
    // The first list stands for the tab, as it does in onTabClick().
    setGrey(*button, !isOpen(listsOf(tab).front().type));
    place(this, button, {{kMenu.width / 2, top}, {0.5f, 1}});
}

static Node* createSubTabFace(const char* picture, const RankingList& list, const Lettering& lettering) {
    Sprite* const face = createPicture(picture);
    fitWidth(placeLabel(face, text(list.title), lettering, middle()), kSubTabTitleWidth);
    return face;
}

float RankingMenu::addSubTabs(int tab, float top) {
    const std::vector<RankingList> lists = listsOf(tab);
    // One gap more than there are lists, so that there is one at both ends: 246 for four lists, 66
    // for one.
    const float height = static_cast<float>(lists.size()) * (kSubTabHeight + kSubTabGap) + kSubTabGap;
    Node* const well = placeNineSlice(this, "Image/Public/BG/Public_V2_YeQianDiChen.png", {kWellWidth, height},
                                      {{kMenu.width / 2, top}, {0.5f, 1}});
    float y = height - kSubTabGap;
    for (const RankingList& list : lists) {
        KovMovableSprite* const button = KovMovableSprite::create();
        button->setImage(createSubTabFace("RL_SubTab_N.png", list, kOnSubTab),
                         createSubTabFace("RL_SubTab_S.png", list, kOnChosenSubTab));
        button->setClickEvent(this, [this, type = list.type] { onSubTabClick(type); });
        // Before the first show() nCurType is empty and equals no type, so nothing is selected.
        button->setSelected(list.type == nCurType);
        setGrey(*button, !isOpen(list.type));
        place(well, button, {{kWellWidth / 2, y}, {0.5f, 1}});
        y -= kSubTabHeight + kSubTabGap;
    }
    return height;
}

// --- taps ---

void RankingMenu::onTabClick(int tab) {
    if (tab == nOpenTab) {
        playSound(kFoldSound);
        nOpenTab = kFolded;
        staysFolded_ = true;
        // Comes last, because it removes the very button whose tap is being handled.
        return rebuild();
    }
    const Type first = listsOf(tab).front().type;
    if (!checkOpenLevel(first)) return;
    playSound(kUnfoldSound);
    // Has to be cleared before the list arrives, or show() would not unfold the new tab.
    staysFolded_ = false;
    rankings().onRank_Req(first);
}

void RankingMenu::onSubTabClick(Type type) {
    playSound(kSubTabSound);
    if (checkOpenLevel(type)) rankings().onRank_Req(type);
}
