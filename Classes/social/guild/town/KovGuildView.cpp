#include "Classes/social/guild/town/KovGuildView.h"

#include <algorithm>
#include <cmath>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/HubSounds.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/social/guild/town/KovGuildBuilding.h"
#include "Classes/ui/Written.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "engine/app/Director.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr int kHall = 137001;
constexpr float kFriction = 0.95f, kLeastSpeed = 1;  // of a fling, frame by frame; in points
constexpr const char* kFling = "fling";

// What a row's pictures hang on. The rear ones reach above the game area, for higher screens.
struct KovGuildView::RowLook {
    const char *setting, *table, *picture;
    float edge, above;  // the game area's height is 1
};

constexpr Size kBoard{630, 62};
constexpr float kBoardMargin = 15, kCaptionX = 30, kNoticeGap = 10;
constexpr float kNoticeHeight = 54, kNoticeSize = 24, kSmallNoticeSize = 18, kSmallNoticeLine = 20, kNoticeLines = 2;
constexpr int kNotice = 1;   // its tag
constexpr int kAtStart = 1;  // the tag of what is in sight then, such as the first picture of each row

KovGuildView* KovGuildView::create() { return make<KovGuildView>(); }

// Answers how far the row can move to the left. Its first picture ends where the game area does, the others follow. A
// wide screen sees more than that area, and so the end of the row sooner.
float KovGuildView::addMainImage(Node* parent, const RowLook& look) {
    const int id = KovJsonManager::getGlobalConfig(look.setting).i();
    const int count = Table(look.table).find("Id", id).i("Count");
    const Size game = director().getgSceneSize();
    const float y = game.height * look.edge + scaled(look.above);
    float end = 0;
    for (int number = 1; number <= count; ++number) {
        Sprite* const picture = Sprite::create(formatText(look.picture, {id, number}));
        if (!picture) continue;
        picture->setAnchor(count == 1 ? 0.5f : end == 0 ? 1.0f : 0.0f, look.edge);
        picture->setPosition(count == 1 ? game.width / 2 : end == 0 ? game.width : end, y);
        end = end == 0 ? game.width : end + picture->contentSize().width;
        parent->addChild(picture, 0, number);
        coming_.push_back(picture);
    }
    return std::max(0.0f, end - (game.width + director().visibleSize().width) / 2);
}

bool KovGuildView::init() {
    KovBaseView::init(KovLayerIndex::guildView, nullptr, false);
    bars = kReturnBar;
    constexpr const char* kRear = "Image/MainScene/Main_Back_%d_%d.png";
    for (const RowLook& look : {RowLook{"Guild_BackImageId", "Main_BackImage", kRear, 1, 130},
                                RowLook{"Guild_MiddleImageId", "Main_BackImage", kRear, 1, 130}}) {
        Node* const layer = Node::create();
        addChild(layer);
        rear_.push_back({layer, addMainImage(layer, look)});
    }
    way_ = addMainImage(this, {"Guild_ForeImageId", "Main_ForeImage", "Image/MainScene/Main_Fore_%d_%d.png", 0.5f, 0});
    addTouches();
    if (!addBuilding()) return false;
    addNotice();
    unveil();
    return true;
}

// The pictures are so large that a frame which had to bring them all would take long. So each brings one, first those
// that are in sight at the start.
void KovGuildView::unveil() {
    std::stable_sort(coming_.begin(), coming_.end(), [](Node* a, Node* b) { return a->tag() < b->tag(); });
    for (size_t i = 1; i < coming_.size(); ++i) coming_[i]->setVisible(false);
    scheduler().everyFrame(this, "unveil", [this, next = size_t{1}](float) mutable {
        if (next < coming_.size()) return coming_[next++]->setVisible(true);
        scheduler().cancel(this, "unveil");
    });
}

// --- the buildings ---

static void onBuildingButton(int id, bool isOpen) {
    if (!isOpen) return KovWarningBox::refuse(text("Guild_Info_14"));
    if (id != kHall) return;
    play(HubSound::tap);
    scenes().pushView(features().guildHall());
}

bool KovGuildView::addBuilding() {
    const Table buildings("Guild_BuildingPosition");
    Node *const far = Node::create(), *const near = Node::create();
    rear_[0].layer->addChild(far, 0, kAtStart);
    addChild(near, 0, kAtStart);
    coming_.insert(coming_.end(), {far, near});
    for (const TableRow& row : buildings) {
        KovGuildBuilding* const building = KovGuildBuilding::create(row);
        if (!building) continue;
        const Point at = scaled(Point{row.f("X"), row.f("Y")});
        building->setPosition(std::trunc(at.x), std::trunc(at.y));
        (row.b("IsFore") ? near : far)->addChild(building);
        KovMovableSprite* const button = building->button();
        if (!button) continue;
        button->setScrollLayer(touches_);
        button->setClickEvent(this, [id = row.i("Id"), isOpen = building->isOpen()] { onBuildingButton(id, isOpen); });
    }
    return buildings.size() > 0;
}

// --- the notice ---

void KovGuildView::addNotice() {
    const Size game = director().getgSceneSize();
    board_ = placeNineSlice(this, "Login_Cell_N.png", kBoard, {{}, {1, 1}});
    const float higher = (director().visibleSize().height - game.height) / 2;
    board_->setPosition(game.width - scaled(kBoardMargin), game.height - scaled(kBoardMargin) + higher);
    const Label* const caption =
        placeLabel(board_, text("Guild_Notice") + ":", {24}, {{kCaptionX, kBoard.height / 2}, {0, 0.5f}});
    noticeX_ = kCaptionX + designSize(caption).width + kNoticeGap;
    // The leader is told that it is changed, the others get it with all that has changed.
    follow(this, {"MSG_Guild_GuildModifyNoticeSuccess"}, [this] { doRefreshNotice(); });
    observe<RuvEntity::CMD_LEAGUE_STC_LEAGUEBASEINFO>(this, [this](const auto&) { doRefreshNotice(); });
}

void KovGuildView::doRefreshNotice() {
    const std::string& notice = guilds().getsNotice();
    board_->setVisible(!notice.empty());
    board_->removeChildByTag(kNotice);
    const float room = kBoard.width - noticeX_ - kNoticeGap;
    Label* const label = placeWritten(board_, notice, {kNoticeSize, kAmber},
                                      {{noticeX_, kBoard.height / 2}, {0, 0.5f}, 0, kNotice}, room * kNoticeLines);
    fitRoom(label, {kSmallNoticeSize, kAmber, 0, {}, 0, {room, 0}, HAlign::left, kSmallNoticeLine}, kNoticeHeight);
}

void KovGuildView::willShow() {
    KovBaseView::willShow();
    guilds().doCheckMembership();
}

// --- the finger ---

// They are taken above the buildings, which see them too: so a touch on a building stops the town as well, and a drag
// that begins there moves it. The buildings have `touches_` for their list, and click nothing then.
void KovGuildView::addTouches() {
    touches_ = Layer::create();
    touches_->listenToTouches({[this](Touch&) { return stop(), true; },
                               [this](Touch& touch) { speed_ = moveBy(touch.location().x - touch.previous().x); },
                               [this](Touch&) { fling(); }, [this](Touch&) { fling(); }, false});
    addChild(touches_, 1);
}

void KovGuildView::stop() {
    speed_ = 0;
    scheduler().cancel(this, kFling);
}

void KovGuildView::fling() {
    scheduler().everyFrame(this, kFling, [this](float) { deaccelerateScrolling(); });
}

void KovGuildView::deaccelerateScrolling() {
    speed_ *= kFriction;
    speed_ = std::abs(speed_) < kLeastSpeed ? 0 : moveBy(speed_);
    if (speed_ == 0) stop();
}

// As far as the ends allow; answers how far that was.
float KovGuildView::moveBy(float dx) {
    if (way_ == 0) return 0;
    const float from = position().x, to = std::clamp(from + dx, -way_, 0.0f);
    setPosition(to, position().y);
    for (const Row& row : rear_) row.layer->setPosition(to * (row.way / way_ - 1), 0);
    return to - from;
}
