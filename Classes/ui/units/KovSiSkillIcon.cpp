/*
 * Draws a skill's picture in a frame with optional marks on it, and shows a tips panel during a
 * long press. setSkill records the owned skill's index and passes its template to
 * setSkillTemplate, which changes the picture and ends in showMarks. The index ties the icon to
 * the player's skills: the "new" badge, the tips and the ring message go by it. Nodes for marks
 * are made when first wanted and then shown or hidden. The panel hangs on the device layer rather
 * than on the icon, so onExit has to take it down.
 */
#include "Classes/ui/units/KovSiSkillIcon.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/ScreenHelpers.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

constexpr int kPersonal = 0;  // type of skill
constexpr const char *kCommonFrame = "Public_V2_Icon_JiNengTongYongKuang.png",
                     *kPersonalFrame = "Public_V2_Icon_GeRenJiNengKuang.png";
constexpr Size kLevelPlate{58, 26};
// The last numbers are the stacking order: the level plate at 27 and the badge at 29 lie over the
// frame at 25 and the ring at 26, while the chosen marks at 20 and 21 stay beneath the frame.
constexpr Spot kLevelAt{{45, 0}, {0.5f, 0}, 27}, kNameAt{{45, -20}, {0.5f, 0.5f}, 4}, kNewAt{{-8, 70}, {0, 0}, 29};
constexpr float kNameWidth = 110;
constexpr Lettering kLevelLetters{20, kBrightBlue}, kNameLetters{22, {187, 243, 255}},
    kGreyNameLetters{22, {85, 136, 151}};

// getTipsLayer fills the slots strictly in this order, so a slot moved here must move there too.
// The first takes an icon id and gets its ending here; the second takes a full frame name. The
// slot after the title and the last one may be empty.
constexpr const char* kTips = R"(
<Scale9Sprite src="Image/Public/BG/Public_ShuoMingKuang.png" width="400" paddingX="25" paddingY="20">
  <Style name="prefix" size="22" color="76,220,246"/>
  <Style name="desc" size="22" color="169,223,234"/>
  <Style name="number" size="22" color="255,234,172"/>
  <Layer height="80" marginBottom="10">
    <Sprite tpsrc="%s.png" scale="0.9"><Sprite tpsrc="%s" anchor="0.5,0.5" adjustX="0.5" adjustY="0.5"/></Sprite>
    <Label size="24" color="255,255,255" x="96" y="50">%s</Label>%s
    <Label style="desc" x="96" y="5">%s</Label><Label style="number" y="5" marginLeft="5">%d</Label>
    <Label style="desc" x="216" y="5">%s</Label><Label style="number" y="5" marginLeft="5">%d</Label>
    <Label style="desc" y="5" marginLeft="5">%s</Label>
  </Layer>%s
</Scale9Sprite>)";
constexpr const char* kTipsLevel = R"(<Label style="prefix" size="24" y="50" marginLeft="10">Lv.%d</Label>)";
// The order is margin, id, caption, description. The id lets getTipsLayer find the caption again
// and move it.
constexpr const char* kTipsBox = R"(
  <Scale9Sprite tpsrc="Public_V2_Frame_Tips_DiKuang.png" width="400" paddingX="25" paddingY="5" anchor="0.5,0" adjustX="0.5" marginBottom="%d">
    <Label id="%s" style="prefix" anchor="0,1" y="0">%s</Label>
    <Label style="desc" width="290" x="60" y="0" multiline="true">%s</Label>
  </Scale9Sprite>)";
constexpr float kCaptionFromTop = 5;

KovSiSkillIcon* KovSiSkillIcon::create() { return make<KovSiSkillIcon>(); }

bool KovSiSkillIcon::init() {
    KovMovableSprite::init();
    setContentSize(scaled(Size{90, 90}));
    frame_ = placePicture(this, kCommonFrame, middle({}, 25));
    return true;
}

// Null leaves nSiSkill at its last value; the template, which becomes null, is what keeps the tips
// from opening then.
void KovSiSkillIcon::setSkill(const KovScienceSkill* skill, unsigned marks) {
    if (skill) nSiSkill = skill->getnSkillIndex();
    setSkillTemplate(skill ? skill->getpTempSkill() : nullptr, marks);
}

void KovSiSkillIcon::setSkillTemplate(const KovScienceTempSkill* skill, unsigned marks) {
    pSiSkillTemplate = skill;
    setVisible(skill != nullptr);
    // With no template there is nothing to read below, so the marks stay as they were on the
    // hidden icon.
    if (!skill) return;
    if (skill->getnSkillType() == kPersonal) frame_->setFrame(frames().get(kPersonalFrame));
    setGrey(*frame_, marks & kGrey);
    setImage(createPicture(skill->getsIconId() + ".png", marks & kGrey));
    setSelectEffect(createPicture("Public_V2_Icon_XuanZhongBaiSeMengBan_Yuan.png"), true);
    showMarks(marks);
}

void KovSiSkillIcon::showMarks(unsigned marks) {
    // Plate and label are made together on the first request. Later calls change the text and
    // switch the plate, the label's parent, which hides both.
    if (marks & kLevel) {
        if (!pLvLabel) {
            Node* const plate = placeNineSlice(this, "Public_V2_Frame_LevelBg.png", kLevelPlate, kLevelAt);
            pLvLabel = placeLabel(plate, "", kLevelLetters, middle());
        }
        pLvLabel->setText("Lv." + std::to_string(pSiSkillTemplate->getnLevel()));
    }
    if (pLvLabel) pLvLabel->parent()->setVisible(marks & kLevel);
    if (marks & kName) {
        if (!pNameLabel) pNameLabel = placeLabel(this, "", marks & kGrey ? kGreyNameLetters : kNameLetters, kNameAt);
        pNameLabel->setText(pSiSkillTemplate->getsSkillTitle());
        // Has to follow setText, since the width to be fitted is that of the new title.
        fitWidth(pNameLabel, kNameWidth);
    }
    if (marks & kNew) {
        // The badge depends on the player's own skill, not on the template: an index that finds no
        // owned skill shows none.
        const KovScienceSkill* const owned = KovCommandManager::sharedInstance()->GetScienceSkillByIndex(nSiSkill);
        showMark(pNewTitle, owned && owned->getbShowNew(), "Login_NEWS.png", kNewAt);
    }
    showMark(pBlackShare, marks & kChosen, "Public_V2_EM_JiNengHeiSeMengBan.png", middle({}, 20));
    showMark(pGouGou, marks & kChosen, "EM_YiXuanZhe.png", middle({}, 21));
    showRing(marks & kRing);
}

// Takes the member pointer by reference, so the node made on the first showing is remembered and
// later calls merely switch it. A mark that was never wanted gets no node.
void KovSiSkillIcon::showMark(Node*& mark, bool isShown, const char* picture, const Spot& spot) {
    if (isShown && !mark) mark = placePicture(this, picture, spot);
    if (mark) mark->setVisible(isShown);
}

void KovSiSkillIcon::showRing(bool isShown) {
    showMark(pShareQuan, isShown, "Public_V2_Icon_JiNengXuanZhongKuang.png", middle({}, 26));
}

void KovSiSkillIcon::setUpdateSiSkillQuanObserver() {
    notifications().observe(this, "MSG_BATTLE_UpdateSiSkillQuan", [this](Object* index) {
        // A message whose object isn't a Value leaves the ring alone. With index 7, a message of 7
        // puts the ring on and one of 8 takes it off; an icon with index 0 ignores both.
        const auto* const named = dynamic_cast<Value*>(index);
        if (nSiSkill != 0 && named) showRing(named->integer() == nSiSkill);
    });
}

// --- tips ---

void KovSiSkillIcon::showTips(bool on) {
    setLongPressEvent(
        on ? this : nullptr, [this] { onTipsShow(); }, [this] { onTipsHide(); });
}

// Gives empty markup when there is no skill or no description, so that the whole box drops out of
// the panel instead of standing there with a bare caption.
static Markup tipsBox(const char* id, const char* caption, const KovScienceTempSkill* skill, int margin) {
    if (!skill || skill->getsSkillDesc().empty()) return {};
    return markup(kTipsBox, margin, id, text(caption), skill->getsSkillDesc());
}

KovRichLayer* KovSiSkillIcon::getTipsLayer() const {
    if (nSiSkill == 0 || !pSiSkillTemplate) return nullptr;
    const KovScienceSkill* const owned = KovCommandManager::sharedInstance()->GetScienceSkillByIndex(nSiSkill);
    // The owned skill's current template wins over the one the icon was filled with, so the panel
    // tells the level that the player really has.
    const KovScienceTempSkill& skill = owned ? *owned->getpTempSkill() : *pSiSkillTemplate;
    KovRichLayer* const tips = KovRichLayer::createWithContent(markup(
        kTips, skill.getsIconId(), skill.getnSkillType() == kPersonal ? kPersonalFrame : kCommonFrame,
        skill.getsSkillTitle(), owned && owned->getbIsActivate() ? markup(kTipsLevel, skill.getnLevel()) : Markup{},
        text("Tips_Format_4"), skill.getnConEnergy(), text("Tips_Format_5"), skill.getnCoolTime(),
        text("Tips_Format_6"),
        tipsBox("effect", "Tips_Format_8", &skill, 10) +
            tipsBox("next", "Tips_Format_9", owned ? owned->getpNextTempSkill() : nullptr, 5)));
    // The markup puts both captions at y 0, because a box's height depends on how its description
    // wraps. Once the panel is laid out, each caption, anchored at its top, moves to 5 design
    // pixels below the upper edge of its box. A box that was left out has no node and is passed
    // over.
    for (const char* id : {"effect", "next"}) {
        if (Node* caption = tips ? tips->getNodeByString(id) : nullptr)
            caption->setPosition(caption->position().x,
                                 caption->parent()->contentSize().height - scaled(kCaptionFromTop));
    }
    return tips;
}

void KovSiSkillIcon::onTipsShow() {
    // A panel still open goes first, or tips_ would lose track of it and it would stay on the
    // screen.
    onTipsHide();
    KovRichLayer* const tips = getTipsLayer();
    if (!tips) return;
    play(UiSound::tips);
    // A weak reference is enough, as the device layer holds the panel from the next line on.
    tips_ = tips;
    scenes().getpDeviceLayer()->addChild(tips);
    AdjustTipsPosition(tips, this);
}

void KovSiSkillIcon::onTipsHide() {
    // tips_ is emptied before the removal, and the local Ref keeps the panel alive until
    // removeFromParent has returned. With no panel open nothing happens, so repeated calls do no
    // harm.
    if (const Ref<Node> tips = std::exchange(tips_, {}).get()) tips->removeFromParent();
}

void KovSiSkillIcon::onExit() {
    onTipsHide();
    KovMovableSprite::onExit();
}
