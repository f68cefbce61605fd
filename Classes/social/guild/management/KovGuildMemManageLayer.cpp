/*
 * Lets the leader see the other members, sorted by the figure of the open tab. Data runs one way:
 * doMemberData() copies the manager's members without the leader, sortMemberByType() orders the
 * copy, and a reload makes the rows read it. A change of tab repeats only the last two steps, a
 * refresh all three. The popup closes when the player is no longer leader.
 */
#include "Classes/social/guild/management/KovGuildMemManageLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/lists/Tabs.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

constexpr Spot kHeading{{15, 580}, {0, 1}}, kTabs{{35, 470}, {0, 0}};
constexpr Point kCount{710, 492}, kTabStep{215, 0};
const TabLook kWideTabs{{"Public_V2_Btn_YeQian_LanSe_Chang_N.png", {26}, {0, -8}},
                        {"Public_V2_Btn_YeQian_LanSe_Chang_S.png", {26, {255, 255, 255}}},
                        static_cast<int>(UiSound::ok)};

KovGuildMemManageLayer* KovGuildMemManageLayer::create() { return make<KovGuildMemManageLayer>(); }

bool KovGuildMemManageLayer::init() {
    initList(KovLayerIndex::guildMemManage, {}, kCount);
    placeHeading(pPanel, "Guild_ChengYuanGuanLi.png", kHeading);
    addRows<KovGuildMemManageCell>({[this] { return static_cast<int>(vMemberList.size()); },
                                    KovGuildMemManageCell::create,
                                    [this](KovGuildMemManageCell& row, int index) {
                                        row.setData(vMemberList[static_cast<size_t>(index)], type_);
                                    }});

    // Comes before the first tab is opened, which sorts and shows what is in the list.
    doMemberData();
    Tabs* const tabs =
        Tabs::create(kWideTabs, {text("Guild_Man_Mem_Tab_1"), text("Guild_Man_Mem_Tab_2"), text("Guild_Man_Mem_Tab_3")},
                     kTabStep, [this](int tab) {
                         // The tab's number is the enum's value, so the captions above must keep
                         // the order lastTime, liveness, challengeCount.
                         type_ = static_cast<KovGuildMemManType>(tab);
                         sortMemberByType();
                         reload(false);
                     });
    place(pPanel, tabs, kTabs);
    tabs->open(0);

    notifications().observe(this, "MSG_Guild_GuildMemberRefresh",
                            [this](Object* keeps) { doRefresh(static_cast<Value*>(keeps)->flag()); });
    guilds().onGuildMember_Req();
    return true;
}

void KovGuildMemManageLayer::doMemberData() {
    vMemberList = guilds().getvMemberList();
    const auto leads = [](const M_LeagueMember& member) { return member.type() == Leader; };
    // remove_if only moves the members to keep to the front; erase then cuts off the rest.
    vMemberList.erase(std::remove_if(vMemberList.begin(), vMemberList.end(), leads), vMemberList.end());
}

// Each true where `a` goes before `b`.

static bool CompareMemberByLastTime(const M_LeagueMember& a, const M_LeagueMember& b) {
    return a.nlasttime() > b.nlasttime();
}

static bool CompareMemberByLiveness7(const M_LeagueMember& a, const M_LeagueMember& b) {
    // A field taken from b on the left sorts downwards, one from a upwards: more liveness first,
    // then the lower type value, the higher level and the smaller id. With liveness 50 for a and
    // 30 for b, 30 < 50 puts a first; if they tie in liveness and type, level 20 goes before level
    // 10.
    return std::tuple(b.nliveness_7(), a.type(), b.nlevel(), a.sguid()) <
           std::tuple(a.nliveness_7(), b.type(), a.nlevel(), b.sguid());
}

static bool CompareMemberByChallengeCount(const M_LeagueMember& a, const M_LeagueMember& b) {
    return a.nchallengecount() > b.nchallengecount();
}

void KovGuildMemManageLayer::sortMemberByType() {
    const auto comesFirst = type_ == KovGuildMemManType::lastTime   ? CompareMemberByLastTime
                            : type_ == KovGuildMemManType::liveness ? CompareMemberByLiveness7
                                                                    : CompareMemberByChallengeCount;
    // Stable, so members with equal figures keep the order they had. After a change of tab that is
    // the order of the former tab, after a refresh the manager's.
    std::stable_sort(vMemberList.begin(), vMemberList.end(), comesFirst);
}

void KovGuildMemManageLayer::doRefresh(bool keepsPlace) {
    if (guilds().getnMemberType() != Leader) return close();  // the guild is another's now
    // Read before doMemberData() replaces the list, as the old rows decide whether there is a
    // place to keep.
    const bool hadSome = !vMemberList.empty();
    doMemberData();
    // The fresh copy is in the manager's order, so it must be sorted again before the rows are
    // reloaded.
    sortMemberByType();
    reload(keepsPlace && hadSome);
}
