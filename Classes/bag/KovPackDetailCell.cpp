/*
 * Fills a cell of the item detail list with one kind of content: an icon, a title, a wearer or
 * product, a field, or words on where the item is found. A caller picks the setter that suits the
 * cell. Wearers and products come in pairs and share addEntry(), which sets one of them in the
 * left or right column.
 */
#include "Classes/bag/KovPackDetailCell.h"

#include "Classes/bag/FieldRow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "Classes/ui/markup/KovRichLayer.h"

using namespace engine;

constexpr float kItemScale = 0.66f, kEntryScale = 0.8f;
constexpr Size kEntry{276, 84};
constexpr float kEntryIconX = 43, kNameX = 90, kNameWidth = 180;
constexpr float kBoxHeight = 140;  // of a field, or of words in its place
constexpr int kNameSize = 22;
constexpr const char* kSoldierName = R"(<Layer height="28"><Label size="%d" color="201,254,255">%s</Label>%s</Layer>)";

void KovPackDetailCell::setIcon(const KovProp& item) {
    place(this, createItemIcon(&item, kItemScale), {{kWidth / 2, kIconHeight / 2}});
}

void KovPackDetailCell::setTitle(const std::string& words) {
    Node* const band =
        placePicture(this, "Public_V2_Frame_DaChangTiaoJianBianDiKuang.png", {{kWidth / 2, kTitleHeight / 2}});
    placeLabel(band, words, {24, kAmber}, middle());
}

void KovPackDetailCell::addEntry(Node* icon, Node* name, int column) {
    // The column, 0 or 1, serves as both position and anchor: column 0 sets the box's left edge at
    // 0, and column 1 sets its right edge at kWidth, so both stay within the cell.
    const float side = static_cast<float>(column);
    Node* const box = placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang01.png", kEntry,
                                     {{kWidth * side, kPairHeight / 2}, {side, 0.5f}});
    icon->setScale(kEntryScale);
    place(box, icon, {{kEntryIconX, kEntry.height / 2}});
    // An entry without a name keeps its box and icon.
    if (!name) return;
    place(box, name, {{kNameX, kEntry.height / 2}, {0, 0.5f}});
    fitWidth(name, kNameWidth);
}

void KovPackDetailCell::setSoldier(const KovSolrSoldierQuality& wearer, int column) {
    const SolrBaseSoldier* const kind = KovProtagonistManager::sharedInstance()->GetSoldierById(wearer.getnId());
    // A wearer whose id is not known adds nothing, and its column stays empty.
    if (!kind) return;
    KovIcon* const icon = KovIcon::create();
    icon->setSolider(kind);
    icon->setFrame(wearer.getnQuality());
    // The last part of the template takes markup, not plain words: the quality's own elements go
    // in behind the name, at the same letter size.
    const Markup name =
        markup(kSoldierName, kNameSize, kind->getsName(), getSoldierQualityXML(wearer.getnQuality(), kNameSize));
    addEntry(icon, KovRichLayer::createWithContent(name), column);
}

void KovPackDetailCell::setExchange(const KovProp& product, int column) {
    addEntry(createItemIcon(&product), createLabel(product.getsFullName(), {kNameSize, kIceBlue}), column);
}

void KovPackDetailCell::setBF(const KovBattleField& field, const KovProp& item) {
    // The row carries the id of the item along, so that a click can pass it on to the map as the
    // one wanted.
    FieldRow* const row = FieldRow::create({kWidth, kBoxHeight}, {item.getnId()});
    row->show(field);
    place(this, row, {{kWidth / 2, kFieldHeight / 2}});
}

void KovPackDetailCell::setInfo(const KovProp& item) {
    // Has the same box height as a field's row, so the words fill the place that a field would
    // take.
    placeGainText(this, item.getnId(), {kWidth, kBoxHeight}, {{kWidth / 2, kInfoHeight / 2}});
}
