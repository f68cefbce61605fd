/*
 * Builds a whole screen from markup and then gives it its behaviour in code. markupPage turns
 * kPage into a KovRichLayer, adds it to the page and looks up the elements that carry an id, to
 * fill them or attach callbacks. The table of soldiers starts empty in the markup; fillCompany
 * gives it a source that makes each row from a second, smaller piece of markup, kRow. Most
 * callbacks do no more than write an answer into the label "report", so that label is what links
 * the buttons together.
 */
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "desktop/sampler/Pages.h"
#include "engine/widgets/TableView.h"

using namespace engine;

namespace sampler {

// Every element there is, as a screen of the game would use it.
static constexpr const char* kPage = R"(
<Layer width="1056" height="468">
    <Style name="title" size="22" color="255,234,172" outlineSize="2" outlineColor="15,24,55" kerning="-2" anchor="0,0.5" adjustY="1" x="20" y="-26"/>
    <Style name="text" size="20" color="169,223,234"/>
    <Style name="face" size="28" color="15,24,55" anchor="0.5,0.5" adjustX="0.5" adjustY="0.5" y="2"/>

    <Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang02.png" width="318" height="468" y="0">
        <Label style="title">A LIST TO SCROLL</Label>
        <ScrollView width="276" viewSize="276,396" x="22" y="14">
            <Label style="text" size="28" color="255,234,172">Operation Thunder</Label>
            <Label style="text" multiline="true" lineHeight="8" marginBottom="8">The river crossing is held by two tanks and a howitzer. Take it before the rain does, and keep the bridge in one piece.</Label>
            <Label style="text" color="76,216,246" marginBottom="6">You will need</Label>
            <Layer height="76" marginBottom="14">
                <Sprite tpsrc="Skill_Rocket.png" scale="0.75" marginLeft="4"/>
                <Sprite tpsrc="Skill_SmokeScreen.png" scale="0.75" marginLeft="12"/>
                <Sprite tpsrc="Skill_RepairCrew.png" scale="0.75" marginLeft="12"/>
            </Layer>
            <Label style="text" multiline="true" lineHeight="8" marginBottom="8">Rockets for the tanks, smoke for the bridge, and somebody who can mend an engine under fire.</Label>
            <Label style="text" color="76,216,246" marginBottom="6">You will meet</Label>
            <Layer height="90">
                <Sprite tpsrc="Head_heavytank.png" flipX="true"/>
                <Sprite tpsrc="Head_howitzer.png" flipX="true" marginLeft="12"/>
            </Layer>
            <Label style="text" multiline="true" lineHeight="8">Good luck, commander!</Label>
        </ScrollView>
    </Scale9Sprite>

    <Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang02.png" width="372" height="468" x="330" y="0">
        <Label style="title">ICONS, BARS AND ROWS</Label>
        <Layer height="90" x="18" y="322">
            <KovIcon soldierTemplate="102001" showStars="true" showTips="true" scale="0.85"/>
            <KovIcon soldierTemplate="102006" showStars="true" showTips="true" scale="0.85" marginLeft="10"/>
            <KovIcon propTemplate="105001" propCount="12" showTips="true" scale="0.85" marginLeft="10"/>
            <KovIcon resourceType="1" propCount="500" showTips="true" scale="0.85" marginLeft="10"/>
        </Layer>
        <Layer height="40" x="18" y="270">
            <Label style="text" anchor="0,0.5" adjustY="0.5">Morale</Label>
            <KovProgressBar foreImage="Public_Segment_On.png" backImage="Public_Segment_Off.png" maxWidth="260" progress="0.7" x="78" y="8"/>
        </Layer>
        <TableView id="company" viewSize="336,240" x="18" y="16"/>
    </Scale9Sprite>

    <Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang02.png" width="342" height="468" x="714" y="0">
        <Label style="title">BUTTONS AND A FIELD</Label>
        <TextField id="name" src="Image/Public/BG/Public_V2_ShuRuKuangDikuang.png" size="24" width="302" height="48" x="20" y="368"/>
        <Sprite tpsrc="Head_helicopter.png" x="26" y="276"/>
        <KovFilterSprite tpsrc="Head_gunship.png" x="136" y="276"/>
        <Animation src="Public_JuHua" interval="0.08" scale="0.6" x="250" y="288"/>
        <Label id="report" style="text" anchor="0.5,0.5" adjustX="0.5" y="258">What are your orders?</Label>
        <KovMovableSprite id="attack" x="18" y="170">
            <NormalSprite tpsrc="Public_Btn_Huang_N.png"><Label style="face">ATTACK</Label></NormalSprite>
            <SelectSprite tpsrc="Public_Btn_Huang_S.png"><Label style="face" y="-2">ATTACK</Label></SelectSprite>
        </KovMovableSprite>
        <KovMovableSprite id="wait" autoScale="true" x="176" y="170">
            <NormalSprite tpsrc="Public_Btn_Lan_N.png"><Label style="face">WAIT</Label></NormalSprite>
        </KovMovableSprite>
        <Menu x="0" y="100">
            <GuildButton id="dig" normaltp="Public_Btn_Lv_N.png" selecttp="Public_Btn_Lv_S.png" x="18"><Label style="face">DIG IN</Label></GuildButton>
            <Button id="retreat" normaltp="Public_Btn_Hong_N.png" x="176">
                <DisableSprite tpsrc="Public_Btn_Hong_D.png"/><Label style="face">RETREAT</Label>
            </Button>
        </Menu>
        <KovMovableSprite id="scout" x="20" y="24">
            <NormalScale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang03.png" width="206" height="60"/>
            <SelectScale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang03_S.png" width="206" height="60"/>
            <Label style="face" color="169,223,234" y="0">SEND A SCOUT</Label>
        </KovMovableSprite>
        <KovMovableSprite id="pay" x="236" y="10">
            <NormalAnimation src="Main_Recharge" interval="0.1"/>
            <SelectAnimation src="Public_JuHua" interval="0.08" scale="0.8"/>
        </KovMovableSprite>
    </Scale9Sprite>
</Layer>)";

// A template for one row, with three placeholders that fillCompany fills in this order: the
// picture's file name, the soldier's name and the power as an integer. A change in their order or
// kind needs the same change in the call to markup. The width equals that of the table's view in
// kPage, 336.
static constexpr const char* kRow = R"(
<Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang06.png" width="336" height="74">
    <Sprite tpsrc="%s" scale="0.65" anchor="0,0.5" adjustY="0.5" x="12"/>
    <Label size="22" color="169,223,234" anchor="0,0.5" adjustY="0.5" x="86">%s</Label>
    <Label font="Image/Public/HurtNumber/shuzi5.fnt" kerning="-8" scale="0.8" anchor="1,0.5" adjustX="1" adjustY="0.5" x="-18">%d</Label>
</Scale9Sprite>)";

// Gives the table eight rows of 80 in a view 240 high, so three fit at a time and the rest have to
// be scrolled to. Cells are made anew on each request instead of being dequeued, which spares the
// code from resetting old contents at the price of parsing kRow again.
static void fillCompany(TableView& table) {
    // Static, because the table's source goes on reading it after fillCompany has returned. It
    // also lets createRow use the ids without capturing anything.
    static constexpr int kSoldiers[] = {102001, 102002, 102003, 102004, 102005, 102006, 102007, 102008};
    // Rows are 80 high and the picture in kRow is 74, which leaves 6 between neighbours.
    constexpr Size kRowSize{336, 80};
    const auto createRow = [](TableView&, int row) {
        const SolrBaseSoldier* const soldier = KovProtagonistManager::sharedInstance()->GetSoldierById(kSoldiers[row]);
        TableCell* const cell = TableCell::create();
        // An id without a soldier still yields a cell, only an empty one, so the rows after it
        // keep their places and the number of rows stays true.
        if (!soldier) return cell;
        // Sample figures that tell the rows apart: row 0 shows 100 and row 7 shows 100 + 7 * 37 =
        // 359.
        const int power = 100 + row * 37;
        cell->addChild(KovRichLayer::createWithContent(markup(kRow, soldier->getsIcon(), soldier->getsName(), power)));
        return cell;
    };
    // The size function copies kRowSize, a local that is gone by the time the table asks again.
    // The count comes from the array itself, so a new id there needs no other change.
    table.setSource(
        {[] { return static_cast<int>(std::size(kSoldiers)); }, [=](int) { return scaled(kRowSize); }, createRow});
    // Comes after setSource, since the rows are built from what the source answers.
    table.reload();
}

// The ids asked for here must match those in kPage, and so must the types: TextField is fetched as
// KovSNTextFieldTTFLayer, GuildButton as KovGuideMenuItem and Button as MenuItem. The results are
// used without a test for null, so renaming an id in the markup means renaming it here too.
void markupPage(Node* page) {
    KovRichLayer* const screen = KovRichLayer::createWithContent({kPage});
    page->addChild(screen);
    fillCompany(*screen->get<TableView>("company"));
    // The TextField element in kPage carries no words of its own, so they are set here, on the
    // label that getpDefultFont returns.
    screen->get<KovSNTextFieldTTFLayer>("name")->getpDefultFont()->setText("Your call sign");

    Label* const report = screen->get<Label>("report");
    // Makes a callback for one answer. Both pointers are copied into it: the answer must be a
    // string literal, or something else that lives as long as the button, and the label is part of
    // the same screen as the buttons.
    const auto order = [report](const char* answer) { return [=] { report->setText(answer); }; };
    screen->get<KovMovableSprite>("attack")->setClickEvent(screen, order("Forward, at the double!"));
    screen->get<KovMovableSprite>("wait")->setClickEvent(screen, order("We wait for the fog."));
    screen->get<KovMovableSprite>("scout")->setClickEvent(screen, order("Back by nightfall."));
    screen->get<KovMovableSprite>("pay")->setClickEvent(screen, order("Pay day!"));
    // This setter hands over the item that was pressed, so the callback takes a parameter and
    // cannot come from order, whose callbacks take none.
    screen->get<KovGuideMenuItem>("dig")->setCallback([report](MenuItem*) { report->setText("Spades out!"); });
    // Switched off for good on this page and therefore left without a callback; the markup gives
    // it a DisableSprite to show in this state.
    screen->get<MenuItem>("retreat")->setEnabled(false);
}

}  // namespace sampler
