/*
 * Draws the icon of an item, a unit, a piece of equipment or a resource, and opens its tips. The
 * setters that give it a new subject first call clearData, then note the subject and put on
 * picture and frame, so at most one subject is set. The parts are child nodes found by tag;
 * replace and show take an earlier one away. Units given to setArms and setCommander are copied,
 * so the icon and its tips show them as they were when set. getTipsLayer picks the panel by the
 * subject that is noted.
 */
#include "Classes/ui/icons/KovIcon.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/icons/IconTips.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

// What stands on an icon is found again by its tag; screens add marks of their own.
enum IconTag {
    // These run from 11300 to 11310. A screen's own marks need other tags, or replace and show
    // would remove them.
    kPictureTag = 11300,
    kFrameTag,
    kLevelTag,
    kStarsTag,
    kCountTag,
    kHealthTag,
    kTickTag,
    kShadeTag,
    kDeathTag,
    kNewTag,
    kRingTag,
};

constexpr Point kCorner{0, 0}, kMiddle{0.5f, 0.5f};
// The number before the tag is the drawing order: the picture lies at -30 beneath the rest, and
// the frame at 10 just over the level at 9.
constexpr Spot kPicture{{0, 0}, kCorner, -30, kPictureTag}, kFrame{{0, 0}, kCorner, 10, kFrameTag},
    kLevel{{0, 20}, kCorner, 9, kLevelTag}, kStars{{0, 3}, {0.5f, 0}, 18, kStarsTag, {0.5f, 0}},
    kCount{{86, 0}, {1, 0}, 20, kCountTag}, kHealth{{0, -2}, {0.5f, 0}, 20, kHealthTag};
constexpr Lettering kCountLetters{24, {255, 255, 255}, 2, {0, 0, 0}, -2}, kLevelLetters{20, kBrightBlue};
constexpr Color kNothingLeft{255, 0, 0};

// A picture that comes and goes.
struct Mark {
    const char* picture;
    Spot spot;
};
// The disc and the tick share a tag, so that one takes the other's place.
constexpr Mark kDisc{"EM_YiXuanZhe.png", {{0, 0}, kMiddle, 21, kTickTag, kMiddle}},
    kTick{"Public_V2_Func_GouZi.png", {{24, -5}, kMiddle, 21, kTickTag, kMiddle}},
    kShade{"Public_V2_EM_BingZhongHeiSeMengBan.png", {{0, 0}, kCorner, 20, kShadeTag}},
    kDeath{"Public_V2_SiWangMengBan.png", {{0, 0}, kCorner, 20, kDeathTag}},
    kNew{"Login_NEWS.png", {{0, 90}, {0, 1}, 21, kNewTag}},
    kRing{"Public_V2_Icon_BingZhongXuanZhongKuang.png", {{0, 0}, kMiddle, 30, kRingTag, kMiddle}};

constexpr uint8_t kShadeOpacity = 128;  // undimmed, this picture marks soldiers who are away
// Less than this counts as dead, since a float fraction may not end at exactly 0.
constexpr float kNoHealth = 0.00001f;

static void replace(Node* icon, Node* part, const Spot& spot) {
    icon->removeChildByTag(spot.tag);
    place(icon, part, spot);
}

static void show(Node* icon, const Mark& mark, bool visible) {
    // Also when it is to be shown, so a mark is never there twice.
    icon->removeChildByTag(mark.spot.tag);
    if (visible) placePicture(icon, mark.picture, mark.spot);
}

KovIcon* KovIcon::create() { return make<KovIcon>(); }

bool KovIcon::init() {
    KovMovableSprite::init();
    // A frame of grade 1 stands until a subject brings its own.
    setFrame(1);
    setSelectEffect(createPicture("Public_V2_Icon_XuanZhongBaiSeMengBan_Fang.png"), true);
    return true;
}

// Forgets the subject but leaves the nodes on the icon; grade_ and nGouType stay too.
void KovIcon::clearData() {
    pProp = nullptr;
    pEquip = nullptr;
    pSoldier = nullptr;
    pArms = nullptr;
    pCommander = nullptr;
    bIsBoss = false;
    tips_.clear();
}

// --- what it shows ---

void KovIcon::showItem(const KovPropTemplate* item) {
    clearData();
    // Must come before the frame, which setFrame picks by the type of pProp.
    pProp = item;
    setPropFrame(item);
    setIconWtihFrameName(item->getsImage());
}

void KovIcon::setProp(const KovProp* item) {
    if (!item) return;
    showItem(item);
    setCount(item->getnCount());
}

void KovIcon::setPropTemplate(const KovPropTemplate* item) {
    if (!item) return;
    // A card stands for its soldier, so picture, frame and tips are the soldier's. If none has
    // that id, the icon stays as it was.
    if (item->getnType() != PropType::soldierCard) return showItem(item);
    setSolider(KovProtagonistManager::sharedInstance()->GetSoldierById(item->getnActionId()));
}

void KovIcon::setSolider(const SolrBaseSoldier* soldier, bool showStars, bool normal) {
    if (!soldier) return;
    clearData();
    pSoldier = soldier;
    showPicture(soldier->getsIcon(), normal);
    setFrame(soldier->getnSrcQuality(), normal);
    if (showStars) setStar(soldier->getnSrcStar());
}

void KovIcon::setSoldierEquip(const KovEquipTemplate* equip, bool normal) {
    if (!equip) return;
    clearData();
    pEquip = equip;
    const KovProp* const item = KovPropManager::sharedInstance()->getPropByEquipId(equip->getnId());
    // The item that belongs to this equipment lends its picture when the equipment names none.
    showPicture(equip->getsIcon().empty() && item ? item->getsImage() : equip->getsIcon(), normal);
    setFrame(equip->getnQuality(), normal);
}

void KovIcon::setSoldierEquipDefault(bool normal) {
    clearData();
    showPicture("Public_V2_Icon_WeiAnZhuangZhuangBei.png", normal);
}

void KovIcon::setCMDEquip(const KovEquipTemplate* equip) {
    if (!equip) return;
    clearData();
    pEquip = equip;
    setIcon(equip->getsIcon());
    setFrame(equip->getnQuality());
}

void KovIcon::setResourse(KovRewardType type, int amount) {
    clearData();
    // Type 3 reads "Resourse_Tips_3" and shows "Public_V2_Resourse_3.png".
    tips_ = KovJsonManager::getGlobalTipsConfig("Resourse_Tips_" + std::to_string(type));
    setIconWtihFrameName("Public_V2_Resourse_" + std::to_string(type) + ".png");
    removeChildByTag(kFrameTag);
    if (amount < 1) return;
    setCount(amount);
    setCountVisible(true);
}

// What the tower has left of a unit.
static void showHealth(Node* icon, float part) {
    Sprite* const bar = createPicture("Image/Public/Public_ShuRect.png");
    // Scaled from its foot: with a part of 0.25 the lowest quarter is filled.
    placePicture(bar, "Image/Public/Public_ShuBar.png", {{0, 0}, kCorner})->setScale(1, part);
    replace(icon, bar, kHealth);
}

template <class Unit>
static Ref<Unit> copyOf(Unit& unit) {
    // Copies only the fields below; others keep their defaults, and must be read from the
    // original.
    const Ref<Unit> copy(new Unit);
    copy->setsInstanceID(unit.getsInstanceID());
    copy->setpBaseData(unit.getpBaseData());
    copy->setnLevel(unit.getnLevel());
    copy->setnQuality(unit.getnQuality());
    copy->setnStar(unit.getnStar());
    copy->setfPreTowerHp(unit.getfPreTowerHp());
    return copy;
}

void KovIcon::setArms(KovArms* soldier, const UnitMarks& marks) {
    if (!soldier) return;
    // clearData drops the icon's reference, and without this one that could free the unit before
    // it is copied.
    const Ref<KovArms> before = pArms;  // which may be the one that is given
    clearData();
    pArms = copyOf(*soldier);
    takeHighlight();  // it meant the soldier before
    // Outside the tower the health kept for it is ignored.
    const bool isDead = marks.isInTower && soldier->getfPreTowerHp() < kNoHealth;
    if (const SolrBaseSoldier* base = soldier->getpBaseData()) showPicture(base->getsIcon(), !isDead);
    setFrame(soldier->getnQuality());
    if (marks.hasDetails) {
        if (marks.isInTower) showHealth(this, soldier->getfPreTowerHp());
        show(this, kDeath, isDead);
        addModelLevel(soldier->getnLevel());
        setStar(soldier->getnStar());
    }
    show(this, kRing, marks.isRinged);
    // Read from the original, since copyOf leaves this flag out.
    if (marks.showsNew) show(this, kNew, soldier->getbShowNew());
    // setChecked picks disc or tick by it, so it goes first.
    nGouType = marks.gou;
    setChecked(marks.isChecked, marks.isInTower);
}

void KovIcon::setCommander(KovCommander* commander, const UnitMarks& marks, int form) {
    if (!commander) return;
    const Ref<KovCommander> before = pCommander;  // which may be the one that is given
    clearData();
    pCommander = copyOf(*commander);
    pCommander->setsIcon(commander->getsIcon());
    bIsBoss = true;
    // Form 0 is the commander's own data, any other the base commander of that id.
    const CmadBaseCommander* const shown =
        form == 0 ? commander->getpBaseData() : KovProtagonistManager::sharedInstance()->GetCommanderById(form);
    std::string portrait = commander->getsIcon();
    // Another form replaces the portrait; form 0 only fills in a missing one. If the form isn't
    // found, the commander's own icon stays.
    if (shown && (form != 0 || portrait.empty())) portrait = shown->getsIcon();
    if (!portrait.empty()) setIconWtihFrameName(portrait + ".png");
    setFrame(0);
    if (marks.hasDetails) addModelLevel(commander->getnLevel());
    if (marks.hasDetails && marks.isInTower) showHealth(this, commander->getfPreTowerHp());
}

// --- its parts ---

void KovIcon::setFrame(int grade, bool normal) {
    // A grade outside the table changes nothing, grade_ included.
    if (grade < 0 || grade >= static_cast<int>(std::size(kQualitySteps))) return;
    grade_ = grade;
    const std::string start = "Public_V2_Icon_", color = kQualityColors[grade];
    const bool isFragment = pProp && pProp->getnType() == PropType::fragment;
    const bool isTraining = pProp && pProp->getnType() == PropType::training;
    // The order counts: a fragment keeps its own frame even at grade 0, while a training item gets
    // its own only above that.
    const std::string frame = isFragment   ? "SuiPian_" + color
                              : grade == 0 ? "ZhiHuiGuan"
                              : isTraining ? "XunLianShuKuang"
                                           : color + "_" + std::to_string(kQualitySteps[grade]);
    // Fragments are never greyed here, whatever the caller asks.
    const bool isGrey = !normal && !isFragment;
    setImage(createPicture(start + color + "_di.png", isGrey));
    replace(this, createPicture(start + frame + ".png", isGrey), kFrame);
}

void KovIcon::setPropFrame(const KovPropTemplate* item) {
    if (item) setFrame(item->getnQuality());
}

void KovIcon::showPicture(const std::string& name, bool normal) {
    replace(this, createPicture(name, !normal), kPicture);
}
void KovIcon::setIcon(const std::string& file) { showPicture(file, true); }
void KovIcon::setIconWtihFrameName(const std::string& frame) { showPicture(frame, true); }
void KovIcon::setIconWithFilterSprite(const std::string& frame) { showPicture(frame, false); }

void KovIcon::setCount(int count, bool force) {
    // A 0 or 1 is written only with force; otherwise the icon stays as it is.
    if (count <= 1 && !force) return;
    auto* label = static_cast<Label*>(childByTag(kCountTag));
    if (!label) label = placeLabel(this, "", kCountLetters, kCount);
    label->setText(std::to_string(count));
    // Set in each call, as the label is used again and may still be red from a 0.
    label->setTextColor(count == 0 ? kNothingLeft : kCountLetters.color);
}

void KovIcon::setCountVisible(bool visible) {
    if (Node* const count = childByTag(kCountTag)) count->setVisible(visible);
}

void KovIcon::addModelLevel(int level) {
    Sprite* const plate = createPicture("Public_V2_Frame_LevelBg.png");
    placeLabel(plate, std::to_string(level), kLevelLetters, middle());
    replace(this, plate, kLevel);
}

void KovIcon::setLevel(int level) {
    // Only renews a level that is shown; an icon without one stays without.
    if (childByTag(kLevelTag)) addModelLevel(level);
}

void KovIcon::setStar(int stars) {
    replace(this, createPicture("Public_V2_Func_JunXian_Xiao_" + std::to_string(stars) + ".png"), kStars);
}

void KovIcon::setChecked(bool checked, bool towerMode) {
    show(this, nGouType == GouType::tick ? kTick : kDisc, checked);
    show(this, kShade, checked);
    if (!checked) return;
    Node* const shade = childByTag(kShadeTag);
    shade->setOpacity(kShadeOpacity);
    if (!towerMode) return;
    // There it also covers the bar beside the icon.
    shade->setPosition(scaled(Point{-11, 0}));
    shade->setScale(1.1f, 1);
}

void KovIcon::setUpdateArmsQuanObserver() {
    notifications().observe(this, "MSG_BATTLE_UpdateArmsQuan", [this](Object* guid) { onUpdateShareQuan(guid); });
}

void KovIcon::onUpdateShareQuan(Object* guid) {
    const auto* const named = dynamic_cast<Value*>(guid);
    // Every listening icon hears the same id, so the ring leaves the old one as it reaches the
    // new.
    if (pArms && named) show(this, kRing, pArms->getsInstanceID() == named->text());
}

// --- tips ---

bool KovIcon::onTipsShow() {
    const bool hasOpened = TipsButton::onTipsShow();
    if (hasOpened) play(UiSound::tips);
    return hasOpened;
}

// The head's icon shows the same unit once more.
static KovRichLayer* unitTips(const UnitTips& unit, const std::function<void(KovIcon&)>& showIn) {
    KovRichLayer* const panel = createUnitTips(unit);
    // The panel was built with an empty icon under this id. showIn runs at once, so it may use the
    // caller's this.
    if (panel) showIn(*panel->get<KovIcon>("icon"));
    return panel;
}

KovRichLayer* KovIcon::getTipsLayer() const {
    // The frame's grade goes along, so the panel's icon has the same frame.
    if (pProp) return createItemTips(*pProp, grade_);
    if (!tips_.empty()) return createTextTips(tips_);
    if (pSoldier) {
        return unitTips(
            {*pSoldier, pSoldier->getnSrcQuality(), pSoldier->getnLevel(), bIsBoss, pSoldier->getsIntroduction()},
            [this](KovIcon& icon) { icon.setSolider(pSoldier, true); });
    }
    // Without base data there is nothing to describe, and the answer ends up null.
    if (const SolrBaseSoldier* base = pArms ? pArms->getpBaseData() : nullptr) {
        return unitTips({*base, pArms->getnQuality(), pArms->getnLevel(), bIsBoss, base->getsIntroduction()},
                        [this](KovIcon& icon) { icon.setArms(pArms); });
    }
    if (const CmadBaseCommander* base = pCommander ? pCommander->getpBaseData() : nullptr) {
        return unitTips({*base, pCommander->getnQuality(), pCommander->getnLevel(), bIsBoss, {}},
                        [this](KovIcon& icon) { icon.setCommander(pCommander, withDetails()); });
    }
    return nullptr;
}

KovIcon* createItemIcon(const KovPropTemplate* item, float scale) {
    KovIcon* const icon = KovIcon::create();
    // With a null item the icon keeps the plain frame from init.
    icon->setPropTemplate(item);
    icon->setScale(scale);
    return icon;
}
