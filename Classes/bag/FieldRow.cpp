/*
 * Shows where an item can be found, either as a list of battlefield rows or as a text.
 * placeItemSources() asks the campaign for the fields and falls back on placeGainText() when there
 * are none. A row is created blank and filled by show(), which rebuilds its content; showState()
 * then refreshes only what changes during play. A click either explains why the field is shut or
 * opens the map at it.
 */
#include "Classes/bag/FieldRow.h"

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;
using KovWarningBox::refuse;

constexpr float kMargin = 15, kLetters = 22, kTextLine = 32;
constexpr float kLinePitch = 38;  // chapter, name and tries
constexpr float kNameWidth = 174;

namespace {

struct Style {
    const char *normal, *pressed, *plate;
    Color chapter, name;
};
constexpr Style kBlue{"Image/Public/BG/Public_V2_XinXiKuang02.png",
                      "Image/Public/BG/Public_V2_XinXiKuang02_S.png",
                      "Public_V2_Frame_ShuZhiKuang.png",
                      {91, 165, 181},
                      kCyan};
constexpr Style kRed{"Image/Public/BG/Public_V2_XinXiKuang02_Hong_N.png",
                     "Image/Public/BG/Public_V2_XinXiKuang02_Hong_S.png",
                     "Public_V2_Frame_ShuZhiKuang_HongSeGaoLiang.png",
                     {170, 120, 92},
                     {255, 190, 137}};

}  // namespace

FieldRow* FieldRow::create(Size size, WantedItem wanted) { return make<FieldRow>(size, wanted); }

bool FieldRow::init(Size size, WantedItem wanted) {
    KovMovableSprite::init();
    size_ = size;
    wanted_ = wanted;
    // What belongs to one field hangs on this node, apart from the button's own images, so it can
    // be cleared and greyed as a whole.
    addChild(content_ = Node::create(), 1);
    setClickEvent(this, [this] { onBFButton(); });
    // The messages cover what showState() depends on: whether the chapter is open, which can
    // change with the player's level, and the tries left.
    follow(this, {"MSG_Chapter_DataUpdated", "MSG_Dungeon_DataUpdated", "MSG_LEVEL_Update"}, [this] { showState(); });
    return true;
}

void FieldRow::show(const KovBattleField& field) {
    // Only the address is kept, for later refreshes and clicks, so the field must outlive the row
    // or be replaced by another show().
    field_ = &field;
    const KovChapter& chapter = *field.getpChapter();
    // Each type other than normal gets the red style, while the badge and the tries further down
    // are for elite chapters alone.
    const Style& style = chapter.getnType() == KovChapterType::normal ? kBlue : kRed;
    setImage(placeNineSlice(this, style.normal, size_, {{0, 0}, {0, 0}, -1}),
             placeNineSlice(this, style.pressed, size_, {{0, 0}, {0, 0}, -1}));
    content_->removeAllChildren();
    // The old label was a child of the content just removed; without this reset, showState() would
    // write to it when the next field is not elite.
    tries_ = nullptr;

    Node* const picture = placePicture(content_, chapter.getsPropImage(), {{kMargin, size_.height / 2}, {0, 0.5f}});
    // Only a picture that is too tall is shrunk. In a row 140 high, 110 remain between the
    // margins, so one of 220 gets a scale of 0.5.
    if (const float height = designSize(picture).height; height > size_.height - 2 * kMargin)
        picture->setScale((size_.height - 2 * kMargin) / height);

    const float left = kMargin + designSize(picture).width, x = (left + size_.width) / 2;
    const bool isElite = chapter.getnType() == KovChapterType::elite;
    // y is the line of the name, chosen so that the lines together are centred. At a height of
    // 140, an elite row has its three lines at 108, 70 and 32, and any other has its two at 89 and
    // 51.
    const float y = (size_.height - (isElite ? 0 : kLinePitch)) / 2;
    const std::string caption = chapter.getsNumber() + " " + chapter.getsName();
    fitWidth(placeLabel(content_, caption, {kLetters, style.chapter}, {{x, y + kLinePitch}}),
             size_.width - left - 2 * kMargin);
    Node* const plate = placePicture(content_, style.plate, {{x, y}});
    fitWidth(placeLabel(plate, field.getsName(), {kLetters, style.name}, middle()), kNameWidth);

    if (isElite) {
        placePicture(content_, "i18n/Image/Prop/Prop_Detail_Elite.png", {{0, size_.height}, {0, 1}});
        tries_ = placeLabel(content_, "", {kLetters, kCream}, {{x, y - kLinePitch}});
    }
    showState();
}

void FieldRow::showState() {
    // A message can arrive before the first show(), when there is no field to read yet.
    if (!field_) return;
    setGrey(*content_, !field_->getpChapter()->isOpen());
    if (tries_) tries_->setText(formatText("%d/%d", {field_->triesLeft(), field_->getnMaxChallenge()}));
}

void FieldRow::onBFButton() {
    const KovChapter& chapter = *field_->getpChapter();
    // The level is tested first, so a player below it is told the level needed and not given the
    // second message.
    if (!chapter.isRequiredLevelReached()) return refuse(text("MainScene_LevelLimit", chapter.getnRequiredLevel()));
    if (!chapter.isOpen()) return refuse(text("Task_Format_1"));
    features().battleFieldMap({chapter.getnId(), field_->getnId(), wanted_});
}

void placeGainText(Node* parent, int itemId, Size box, const Spot& spot) {
    // An unknown item still gets its box, with no words in it.
    const KovProp* const item = KovPropManager::sharedInstance()->getPropById(itemId);
    Lettering letters{kLetters, kIceBlue};
    letters.box = {box.width - 4 * kMargin, 0};
    letters.align = HAlign::center;
    letters.lineHeight = kTextLine;
    placeLabel(placeNineSlice(parent, "Image/Public/BG/Public_V2_XinXiKuang01.png", box, spot),
               item ? item->getsGainFrom() : "", letters, middle());
}

void placeItemSources(Node* parent, WantedItem wanted, Size view, float rowHeight, float rowPitch, const Spot& spot) {
    std::vector<KovBattleField*> fields;
    campaign().getBFListByProp(fields, wanted.id);
    if (fields.empty()) return placeGainText(parent, wanted.id, view, spot);
    // The gap between rows is what the pitch leaves over the row's height. The callbacks own
    // copies of the count and the pointers, because the local vector ends with this function while
    // the list lives on.
    Grid* const list =
        Grid::create<FieldRow>({view, 1, {view.width, rowPitch}, {0, rowPitch - rowHeight}},
                               {[count = static_cast<int>(fields.size())] { return count; },
                                [=] {
                                    return FieldRow::create({view.width, rowHeight}, wanted);
                                },
                                [fields](FieldRow& row, int index) { row.show(*fields[static_cast<size_t>(index)]); }});
    place(parent, list, spot);
    list->reload();
}
