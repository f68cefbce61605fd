/*
 * Builds the guild hall: the guild's plate and figures, a column of buttons and the list of
 * members. It first draws what the manager already holds and then asks for fresh data.
 * Notifications bring the later changes: a change of members refreshes everything, one of name or
 * settings just the plate and the figures. The table reads from its own copy of the members, which
 * `doRefresh` replaces before it reloads.
 */
#include "Classes/social/guild/hall/KovGuildMainLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/HubSounds.h"
#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/KovGuildIcon.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/hall/KovGuildLogLayer.h"
#include "Classes/social/guild/hall/KovGuildMMemberCell.h"
#include "Classes/social/guild/management/KovGuildManEnterLayer.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/lists/Grid.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "rankinglist.pb.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kInfoBox{177, 246}, kFigure{159, 58}, kMembers{845, 520};
constexpr Spot kNamePlate{{112, 527}}, kName{{113, 38}}, kInfoBoxAt{{20, 232}, {0, 0}}, kMembersAt{{236, 14}, {0, 0}};
constexpr float kNameWidth = 160, kBoxMiddle = kInfoBox.width / 2;
constexpr Spot kSocket{{kBoxMiddle, 188}}, kLiveness{{kBoxMiddle, 100}}, kMemberCount{{kBoxMiddle, 38}};
constexpr Point kAbove{0, 13}, kBelow{0, -13};
constexpr float kButtonX = 108, kFirstButton = 186, kButtonPitch = 68;
constexpr Lettering kOnSideButton{26, kDarkBrown};

KovGuildMainLayer* KovGuildMainLayer::create() { return make<KovGuildMainLayer>(); }

bool KovGuildMainLayer::init() {
    KovBaseView::init(KovLayerIndex::guildMain);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel();
    board_ = placeGuildBoard(pUILayer);
    // Two empty holders, so that the guild's figures and the buttons can each be cleared and
    // rebuilt without touching the other or the table.
    place(board_, guild_ = Node::create(), {{0, 0}, {0, 0}});
    place(board_, buttons_ = Node::create(), {{0, 0}, {0, 0}});
    addMembers();
    // Needs the holders and the table from above.
    doRefresh(false);

    // The notification has to carry a boxed flag, since it is cast and read without a check.
    notifications().observe(this, "MSG_Guild_GuildMemberRefresh",
                            [this](Object* keepsPlace) { doRefresh(static_cast<Value*>(keepsPlace)->flag()); });
    for (const char* const change : {"MSG_Guild_GuildModifyNameSuccess", "MSG_Guild_GuildModifySetSuccess"})
        notifications().observe(this, change, [this](Object*) { showGuild(); });
    // Members who haven't changed it themselves get it with all that has changed.
    observe<CMD_LEAGUE_STC_LEAGUEBASEINFO>(this, [this](const auto&) { showGuild(); });
    // Who has come or gone while the line was down isn't told.
    observe(this, CRT_STC_SendInfoFinish, askAgain);
    // Comes after the observers are in place, so that they are there for whatever it brings.
    askAgain();
    return true;
}

// Without a guild there is nothing to ask for. Static, as it is also handed over as a plain
// handler above.
void KovGuildMainLayer::askAgain() {
    if (!guilds().isMember()) return;
    guilds().onGuildInfo_Req();
    guilds().onGuildMember_Req();
}

// Runs each time the hall shows, not just when it is made, because the guild may be gone since the
// last time.
void KovGuildMainLayer::willShow() {
    KovBaseView::willShow();
    guilds().doCheckMembership();
}

// --- what it shows ---

static void placeFigure(Node* box, const Spot& spot, const char* caption, const std::string& value) {
    Node* const bar = placeNineSlice(box, "Public_V2_Frame_BanKuang.png", kFigure, spot);
    placeLabel(bar, text(caption), {22, {255, 255, 255}}, middle(kAbove));
    placeLabel(bar, value, {24, kCream}, middle(kBelow));
}

// Rebuilds everything from what the manager holds, so it can be called at any time and as often as
// needed.
void KovGuildMainLayer::showGuild() {
    guild_->removeAllChildren();
    Node* const plate = placePicture(guild_, "Image/Guild/Guild_MingPai.png", kNamePlate);
    placeWritten(plate, guilds().getsGuildName(), {30, {255, 255, 255}}, kName, kNameWidth);

    Node* const box = placeNineSlice(guild_, "Image/Public/BG/Public_V2_XinXiKuang09.png", kInfoBox, kInfoBoxAt);
    Node* const socket = placePicture(box, "Public_V2_Frame_IconDianDi.png", kSocket);
    place(socket, KovGuildIcon::create(guilds().getsIcon()), middle());
    placeFigure(box, kLiveness, "Guild_Liveness", std::to_string(guilds().getnLiveness()));
    // The count comes with the guild's own data and not from the length of `members_`; the limit
    // comes from the configuration.
    placeFigure(box, kMemberCount, "Guild_Member",
                formatText("%d/%d", {guilds().getnMemberCount(),
                                     KovJsonManager::getGlobalConfig("League_MaxMember_Count").i()}));
}

// The cells are 130 apart but the rows are 125 high, which leaves a gap of 5. The table asks
// `members_` for its count at each reload, so the two have to change together.
void KovGuildMainLayer::addMembers() {
    table_ = Grid::create<KovGuildMMemberCell>(
        {kMembers, 1, {kMembers.width, MemberRow::kPitch}, {0, MemberRow::kPitch - MemberRow::kSize.height}},
        {[this] { return static_cast<int>(members_.size()); }, KovGuildMMemberCell::create,
         [this](KovGuildMMemberCell& cell, int index) { cell.setData(members_[static_cast<size_t>(index)]); }});
    place(board_, table_, kMembersAt);
}

void KovGuildMainLayer::doRefresh(bool keepsPlace) {
    showGuild();
    doRefreshManageBtn();
    // Copied before the reload. The manager may change its list later without the indices of the
    // table running past the end of this one.
    members_ = guilds().getvMemberList();
    keepsPlace ? table_->reloadKeepingOffset() : table_->reload();
}

// --- what can be done ---

// They stay while his rank does, since members change all the time and a tap may be under way.
void KovGuildMainLayer::doRefreshManageBtn() {
    // On the first call, too, buttons are added only if `rank_` differs from the player's rank.
    if (rank_ == guilds().getnMemberType()) return;
    rank_ = guilds().getnMemberType();
    buttons_->removeAllChildren();
    float y = kFirstButton;
    // Each button goes 68 below the last: 186, 118, 50. One that is left out leaves no hole, as
    // `y` moves only when a button is added. `clicked` is a plain function pointer, so the
    // handlers have to be static.
    const auto add = [&](const char* caption, void (*clicked)()) {
        placeButton(buttons_, "Public_V2_Btn_Huang_N.png", {{kButtonX, y}}, text(caption), kOnSideButton, clicked);
        y -= kButtonPitch;
    };
    // Leader and vices count as officers. They get the management button at the top, ordinary
    // members the one for quitting at the bottom, so there are three buttons at most.
    const bool isOfficer = rank_ != NormalMember;
    if (isOfficer) add("Guild_Manager", onManagerBtnClick);
    // When this is left out, the log moves up from 118 to 186 for an ordinary member, and from 50
    // to 118 for an officer.
    if (!scenes().getbIsAppstoreAudit()) add("Guild_RankList", onRankListBtnClick);
    add("Guild_Log", onLogBtnClick);
    if (!isOfficer) add("Guild_Man_Quit", onQuitGuildBtnClick);
}

void KovGuildMainLayer::onManagerBtnClick() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovGuildManEnterLayer::create());
}

// The ranking isn't a popup of the guild: it is opened through `features()`, on the list for
// League_Vitality.
void KovGuildMainLayer::onRankListBtnClick() {
    play(HubSound::tap);
    features().ranking(League_Vitality);
}

void KovGuildMainLayer::onLogBtnClick() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovGuildLogLayer::create());
}
