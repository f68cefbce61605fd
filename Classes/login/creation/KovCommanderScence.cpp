#include "Classes/login/creation/KovCommanderScence.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/KovPlatInterface.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/loading/KovResManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/Backdrop.h"
#include "Classes/login/creation/CommanderShow.h"
#include "Classes/login/creation/CommanderWindow.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/fields/KeyboardLift.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "character.pb.h"
#include "engine/actions/Action.h"
#include "engine/base/Notifications.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

constexpr const char* kSheet = "Image/CommScene/COMMSCENE.plist";

constexpr Point kTitleAt{568, 580}, kShowAt{568, 222};
constexpr float kCurtainEdge = 428, kCurtainWay = 80;  // from the middle, and then outwards
constexpr Point kNameBarAt{426, 76}, kDiceAt{722, 76}, kStartAt{876, 76};
constexpr Size kNameBar{505, 78}, kNameField{372, 37};
constexpr float kNameSize = 26, kRise = 100, kAboveKeyboard = 380;
constexpr int kLongestName = 8;

constexpr int kMusic = 136000007, kOpeningSound = 136200038, kFigureSound = 136200037, kDiceSound = 136200047;

// By gender.
constexpr struct {
    const char* figure;
    int templateId, voice;
    Point at;
} kCommanders[] = {{"girl", 1001, 136200059, {895, 345}}, {"boy", 1000, 136200058, {241, 345}}};

static KovSoundManager& sounds() { return *KovSoundManager::sharedInstance(); }

KovCommanderScence* KovCommanderScence::create() { return make<KovCommanderScence>(); }

bool KovCommanderScence::init() {
    KovBaseScene::init(KovLayerIndex::commanderScene);
    frames().addSheet(kSheet);
    pUILayer = KovRootUILayer::drawPanel(true);
    sounds().PlaySoundEffect(kOpeningSound);

    placeBackdrop(pUILayer, "Image/CommScene/Cmad_HuangSeDiTu.png");
    for (const int gender : {0, 1}) {
        const auto& commander = kCommanders[gender];
        const bool looksLeft = commander.at.x > kShowAt.x;
        windows_[gender] = CommanderWindow::create(commander.figure, looksLeft);
        windows_[gender]->setClickEvent(this, [this, gender] { onCMDClick(gender); });
        windows_[gender]->showChosen(gender == gender_);
        place(pUILayer, windows_[gender], {commander.at});
    }
    placePicture(pUILayer, "Comm_Title.png", {kTitleAt});
    show_ = CommanderShow::create();
    show_->begin(kCommanders[gender_].templateId);
    place(pUILayer, show_, {kShowAt});

    openCurtains();
    run(sequence({delay(0.1f), call([this] { onAddNameLayer(); })}));
    return true;
}

void KovCommanderScence::onEnter() {
    KovBaseScene::onEnter();
    notifications().observe(this, "MSG_CMD_GetData", [this](Object*) { stopSound(); });
    sounds().PlayBGMusic(kMusic);
}

void KovCommanderScence::onExit() {
    stopListening(this);
    frames().removeSheet(kSheet);
    // An account comes here once, so nothing of it is worth keeping.
    for (const std::string& file :
         KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::commanderScene))
        KovResManager::sharedInstance()->removeForFile(file);
    KovBaseScene::onExit();
}

void KovCommanderScence::openCurtains() {
    for (const float outwards : {-1.0f, 1.0f}) {
        Spot spot = middle({outwards * kCurtainEdge, 0});
        spot.anchor.x = outwards < 0 ? 1 : 0;
        Sprite* const curtain = placePicture(pUILayer, "Cmad_ZheDangWu.png", spot);
        curtain->setFlippedX(outwards > 0);
        curtain->run(moveBy(0.5f, scaled(Point{outwards * kCurtainWay, 0})));
    }
}

// --- the name ---

void KovCommanderScence::onAddNameLayer() {
    speak();
    KovMovableSprite* const dice = KovMovableSprite::create();
    dice->setImage(createPicture("Comm_DiceN.png"), createPicture("Comm_DiceS.png"));
    dice->setClickEvent(this, [this] { onDiceClick(); });
    place(pUILayer, dice, {kDiceAt});
    Node* const start = placeButton(pUILayer, "Comm_Btn_Start_N.png", {kStartAt}, [this] { onStartClick(); });

    // Last, so that the field hears of every tap. Raised, the bar lies over the windows and keeps taps from them.
    nameBar_ = placeNineSlice(pUILayer, "Image/CommScene/Cmad_InputBg.png", kNameBar, {kNameBarAt});
    nameBar_->listenToTouches(
        {[this](Touch& touch) { return nameBar_->containsWorldPoint(touch.location()); }, {}, {}, {}, true});
    auto* const field = KovSNTextFieldTTFLayer::create("Image/CommScene/Comm_InputBox.png", kGameFont,
                                                       scaled(kNameSize), scaled(kNameField), HAlign::center);
    place(nameBar_, field, middle());
    name_ = field->getpTTFCursor();
    name_->setnLimitFontCount(kLongestName);
    name_->offer(KovCommandManager::sharedInstance()->GetNickNameFromRandom());
    KeyboardLift::create(nameBar_)->add(*name_, kAboveKeyboard);

    const Point rise = scaled(Point{0, kRise});
    for (Node* part : std::initializer_list<Node*>{nameBar_, dice, start}) {
        part->setPosition(part->position() - rise);
        part->run(moveBy(0.2f, rise));
    }
}

void KovCommanderScence::onDiceClick() {
    sounds().PlaySoundEffect(kDiceSound);
    name_->offer(KovCommandManager::sharedInstance()->GetNickNameFromRandom());
}

// --- the commander ---

void KovCommanderScence::onCMDClick(int gender) {
    if (isChanging_) return;
    sounds().PlaySoundEffect(kFigureSound);
    if (gender == gender_) return;
    gender_ = gender;
    isChanging_ = true;
    speak();
    windows_[gender_]->brush();
    show_->begin(kCommanders[gender_].templateId);
    run(sequence({delay(0.2f), call([this] { onCMDClickFinish(); })}));
}

void KovCommanderScence::onCMDClickFinish() {
    isChanging_ = false;
    for (const int gender : {0, 1}) windows_[gender]->showChosen(gender == gender_);
}

void KovCommanderScence::onStartClick() {
    play(UiSound::ok);
    if (name_->getString().empty()) return features().toast(text("CMAD_CREATE_Name_Empty"));

    RuvEntity::CMD_CRT_CTS_CREATE wish;
    wish.set_gender(gender_);
    wish.set_name(name_->getString());
    request(this, wish).answer<RuvEntity::CMD_CRT_STC_CREATE>(onCreateCMReplay).keepSpinner().send();
}

void KovCommanderScence::onCreateCMReplay(const RuvEntity::CMD_CRT_STC_CREATE&) {
    KovPlatInterface::sharedInstance()->customEvent("select_commander");
}

// --- sound ---

void KovCommanderScence::speak() {
    sounds().StopSoundEffect(voice_);
    voice_ = sounds().PlaySoundEffect(kCommanders[gender_].voice);
}

void KovCommanderScence::stopSound() {
    sounds().StopBGMusic();
    sounds().StopSoundEffect(voice_);
}
