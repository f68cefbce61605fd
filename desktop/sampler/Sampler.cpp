/*
 * Runs a browser for the pages: a background, a title, a page number and two buttons that turn to
 * the next or previous page. Sampler loads the picture sheets, sets up as much of the game as its
 * widgets need, and then builds one page at a time from the table kPages. SamplerScene stands in
 * for a scene of the game, so that views and popups have something to open on. The order in init
 * matters: sheets first, then the frame, then the game, and only then a page.
 */
#include "desktop/sampler/Sampler.h"

#include <algorithm>

#include "Classes/Network/KovNetwork.h"
#include "Classes/bag/BagFeatures.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/PlayerFeatures.h"
#include "Classes/ui/UiFeatures.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/audio/Audio.h"
#include "engine/draw/FrameCache.h"

using namespace engine;
using namespace sampler;

namespace {

// The page starts at 40 and is 1056 wide, so its middle is 40 + 528 = 568, where the title and the
// number stand.
constexpr Point kTitleAt{568, 600}, kPageAt{40, 88}, kBackAt{114, 44}, kNextAt{1022, 44}, kNumberAt{568, 44};
constexpr Spot kReturn{{10, -10}, {0, 1}, DeviceZ::panel + 1, Node::kNoTag, {0, 1}};
constexpr float kSlide = 60, kSlideTime = 0.35f;

// init adds these and the destructor removes them, both from this one list; pages find their
// pictures by frame name only once the sheets are in.
constexpr const char* kSheets[] = {
    "Image/Public/Public_Pre.plist",      "Image/MainScene/MainScene.plist",      "Image/Animation/Public_JuHua.plist",
    "Image/Animation/Guide_Effect.plist", "Image/Animation/Loading_Sprite.plist", "Image/Animation/Main_Recharge.plist",
    "Image/Animation/Main_Smoke_1.plist", "Image/CommScene/COMMSCENE.plist",      "Image/Public/Public_Screens.plist",
    "i18n/Image/Title/Title.plist",
};

// The order here is the order of turning, and the count and the "1 / 14" follow from it, so a new
// page needs just a line.
const struct {
    const char* title;
    void (*fill)(Node* page);
} kPages[] = {
    {"PICTURES", picturesPage},
    {"FRAMES AND BARS", framesPage},
    {"TEXT", textPage},
    {"BUTTONS AND SOUNDS", buttonsPage},
    {"TEXT FIELDS", fieldsPage},
    {"LISTS", listsPage},
    {"MOVEMENT", movementPage},
    {"FIGURES", figuresPage},
    {"ICONS AND TIPS", iconsPage},
    {"MESSAGES", boxesPage},
    {"TOUCH AND TUTORIAL", guidePage},
    {"RECHARGE AND VIP", vipPage},
    {"ACCOUNTS", accountsPage},
    {"MARKUP", markupPage},
};
constexpr int kPageCount = static_cast<int>(std::size(kPages));

// What the game's views open on. Like the main scene, it gives them the way back.
class SamplerScene : public KovBaseScene {
public:
    bool init() {
        KovBaseScene::init(KovLayerIndex::login);
        // The button goes on the device layer, not on this scene, so the manager must have that
        // layer before a SamplerScene is made. It starts hidden and appears through
        // setReturnVisible.
        back_ = placeButton(scenes().getpDeviceLayer(), "Public_Btn_FanHui_N.png", kReturn, [] { scenes().popView(); });
        back_->setVisible(false);
        return true;
    }
    void setReturnVisible(bool visible) override { back_->setVisible(visible); }

private:
    Ref<Node> back_;
};

// The frame around the pages.
class Sampler : public Node {
public:
    bool init() {
        for (const char* sheet : kSheets) frames().addSheet(sheet);
        const Size screen = director().visibleSize(), game = director().getgSceneSize();
        setContentSize(screen);

        Sprite* ground = Sprite::create("Image/MainScene/Main_CommonBg.png");
        if (!ground) return false;
        ground->setPosition(screen.width / 2, screen.height / 2);
        // The larger of the two ratios covers the screen without bars: a 960 x 640 picture on a
        // 1136 x 640 screen is scaled by 1.18 and reaches beyond the upper and lower edges.
        ground->setScale(
            std::max(screen.width / ground->contentSize().width, screen.height / ground->contentSize().height));
        addChild(ground);

        area_ = Node::create();
        area_->setContentSize(game);
        // Centres an area of the game's own size, so positions on the pages do not depend on the
        // shape of the window.
        area_->setPosition((screen.width - game.width) / 2, (screen.height - game.height) / 2);
        addChild(area_);
        title_ = placeLabel(area_, "", {38, kGold, 3, kInk, -2}, {kTitleAt});
        number_ = caption(area_, "", kNumberAt);
        button(area_, "Lan", "BACK", kBackAt, [this] { turn(-1); });
        button(area_, "Huang", "NEXT", kNextAt, [this] { turn(1); });
        // Before the first page, because pages ask the managers for their data as they are filled.
        openGame();
        show(0);
        return true;
    }

protected:
    ~Sampler() override {
        // This body runs before the members and the Node base are destroyed, so the children of
        // this node are still there while the managers end.
        DataManager::endAll();
        KovNetwork::destroy();
        KovSceneManager::destroy();
        for (const char* sheet : kSheets) frames().removeSheet(sheet);
    }

private:
    // What the game's own widgets need: its tables, and a screen that popups open on.
    void openGame() {
        addUiFeatures();
        addPlayerFeatures();
        addBagFeatures();
        KovSceneManager& manager = *KovSceneManager::sharedSceneManager();
        // The setup comes as a list of steps; here they run one after another without a pause, so
        // the tables are ready when openGame returns.
        for (const auto& step : manager.initPublicRes()) step();

        // Takes its size from this node, which init has set by now. An order of 1 puts the layer
        // above area_.
        KovDeviceLayer* const device = KovDeviceLayer::create(contentSize().width, contentSize().height);
        addChild(device, 1);
        manager.setpDeviceLayer(device);
        manager.setpRootLayer(area_);
        // Needs the device layer set above, and has to come before getCurrentScene and pushView,
        // which work on the scene pushed here.
        manager.pushScene(make<SamplerScene>());
        manager.getCurrentScene()->setZ(1);  // a view's background covers the page
        manager.pushView(make<KovBaseView>(KovLayerIndex::mainView, nullptr, false));
    }

    void turn(int pages) {
        // Silences what the old page was playing; done before the click, which would otherwise be
        // cut off too.
        audio().stopAll();
        audio().play("Sound/tab.wav");
        // Adding the count keeps the remainder from going negative: back from page 0 is (0 - 1 +
        // 14) % 14 = 13, where -1 % 14 alone would give -1 and read outside kPages.
        show((current_ + pages + kPageCount) % kPageCount);
        // show has already put the page in its place. It is shifted 60 in the direction of turning
        // and slides back, so the next page comes from the right and the previous one from the
        // left.
        page_->setPosition(page_->position() + scaled(Point{kSlide * static_cast<float>(pages), 0}));
        page_->run(easeExponentialOut(moveTo(kSlideTime, scaled(kPageAt))));
    }

    void show(int number) {
        // There is no page yet on the first call. Later the old one goes before the new one is
        // built, and with it the actions and callbacks of its widgets.
        if (page_) page_->removeFromParent();
        current_ = number;
        page_ = Node::create();
        place(area_, page_, {kPageAt, {0, 0}});
        title_->setText(kPages[number].title);
        number_->setText(std::to_string(number + 1) + " / " + std::to_string(kPageCount));
        // Last, so the page already stands in the tree when its function fills it.
        kPages[number].fill(page_);
    }

    Ref<Node> area_, page_;
    Ref<Label> title_, number_;
    int current_ = 0;
};

}  // namespace

Node* createSampler() { return make<Sampler>(); }
