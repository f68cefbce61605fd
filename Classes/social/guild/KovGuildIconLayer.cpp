/*
 * Lets the player compose an emblem from one picture per layer. numbers_ holds the choice and
 * current_ the layer being edited; the tabs change current_, the grid of materials reads both, and
 * a tap on a material writes its number and redraws the preview. Confirming posts the preview's
 * text and closes the popup, while closing it otherwise posts nothing.
 */
#include "Classes/social/guild/KovGuildIconLayer.h"

#include <algorithm>

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildIcon.h"
#include "Classes/ui/lists/Grid.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr Size kPanel{480, 570}, kPreview{360, 125}, kMaterials{405, 460}, kPitch{140, 115};
constexpr Point kPanelAt{90, 35}, kMaterialPanelAt{590, 35}, kFirst{10, 8};
constexpr float kMiddle = kPanel.width / 2, kTabPitch = 61;
constexpr Spot kPreviewAt{{kMiddle, 422}}, kFirstTab{{kMiddle, 326}}, kConfirm{{kMiddle, 58}};

// Indexed by KovGuildModifyType, so the order must follow that enum.
constexpr const char* kTabPictures[] = {"Guild_Btn_Modify_BG_N.png", "Guild_Btn_Modify_Dec_N.png",
                                        "Guild_Btn_Modify_Icon_N.png", "Guild_Btn_Modify_Frame_N.png"};
constexpr int kColumns = 3;
constexpr int kPicture = 1, kMark = 2;  // tags on a material

KovGuildIconLayer* KovGuildIconLayer::create(const std::string& iconInfo) { return make<KovGuildIconLayer>(iconInfo); }

void KovGuildIconLayer::open(const std::string& iconInfo) {
    play(UiSound::ok);
    scenes().pushPopupLayer(create(iconInfo));
}

bool KovGuildIconLayer::init(const std::string& iconInfo) {
    numbers_ = KovGuildIcon::numbersIn(iconInfo);
    // Pads a short text with zeros and cuts a long one. The loop below turns each number without a
    // picture into 1, so "2|5" ends as 2, 5, 1, 1 if pictures 2 and 5 exist.
    numbers_.resize(std::size(kEmblemLayers));
    for (const KovGuildModifyType layer : kEmblemLayers) {
        int& number = numbers_[static_cast<size_t>(layer)];
        if (KovGuildManager::getImageByModifyType(layer, number).empty()) number = 1;
    }
    initPopup(KovLayerIndex::guildIcon, kPanel, kPanelAt, text("Guild_Icon"));
    clearUIRect();
    addPreview();
    addTabs();
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kConfirm, text("CONFIRM"), kOnGuildGoldButton,
                [this] { onConfirmBtnClick(); });
    addMaterials();
    // Comes last, because it selects among tabs_ and sizes and reloads materials_, which must
    // exist by then.
    onIconModifyClick(KovGuildModifyType::background);
    return true;
}

void KovGuildIconLayer::addPreview() {
    Node* const box = placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kPreview, kPreviewAt);
    Node* const socket = placePicture(box, "Public_V2_Frame_IconDianDi.png", middle());
    place(socket, preview_ = KovGuildIcon::create(iconInfo()), middle());
}

void KovGuildIconLayer::addTabs() {
    Spot spot = kFirstTab;
    for (const KovGuildModifyType layer : kEmblemLayers) {
        tabs_.push_back(placeButton(pPanel, kTabPictures[static_cast<size_t>(layer)], spot, [this, layer] {
            play(UiSound::ok);
            onIconModifyClick(layer);
        }));
        // The four tabs stand at 326, 265, 204 and 143, above the confirm button at 58.
        spot.at.y -= kTabPitch;
    }
}

void KovGuildIconLayer::addMaterials() {
    Node* const panel =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi04.png", kPanel, {kMaterialPanelAt, {0, 0}});
    // The callbacks read current_ when the grid calls them, so one grid serves all layers, but it
    // must be reloaded whenever current_ changes.
    materials_ = Grid::create<KovMovableSprite>(
        {kMaterials, kColumns, kPitch, kFirst},
        {[this] { return KovGuildManager::getImageCountByModifyType(current_); }, [this] { return createMaterial(); },
         [this](KovMovableSprite& material, int index) { fillMaterial(material, index); }});
    place(panel, materials_, middle());
}

KovMovableSprite* KovGuildIconLayer::createMaterial() {
    KovMovableSprite* const material = KovMovableSprite::create();
    material->setImage(createPicture("Public_V2_Frame_IconDianDi.png"));
    // The tag is read at the tap and not when the material is created. It counts from 0 and the
    // pictures from 1, hence the 1 added.
    material->setClickEvent(this, [this, material] { onMaterialClick(material->tag() + 1); });
    Spot picture = middle(), mark = middle({}, 1);
    picture.tag = kPicture;
    mark.tag = kMark;
    place(material, Sprite::create(), picture);
    placePicture(material, "Public_V2_Icon_BingZhongXuanZhongKuang.png", mark);
    return material;
}

void KovGuildIconLayer::fillMaterial(KovMovableSprite& material, int index) const {
    const int number = index + 1;
    static_cast<Sprite*>(material.childByTag(kPicture))
        ->setFrameName(KovGuildManager::getImageByModifyType(current_, number));
    material.childByTag(kMark)->setVisible(number == numbers_[static_cast<size_t>(current_)]);
}

std::string KovGuildIconLayer::iconInfo() const {
    std::string info;
    // The separator goes before every number but the first: 2, 5, 1, 1 becomes "2|5|1|1", which
    // numbersIn() reads back.
    for (const int number : numbers_) info += (info.empty() ? "" : "|") + std::to_string(number);
    return info;
}

// --- taps ---

void KovGuildIconLayer::onIconModifyClick(KovGuildModifyType layer) {
    // Set before anything else, since the reload below counts and fills by it.
    current_ = layer;
    for (size_t tab = 0; tab < tabs_.size(); ++tab) tabs_[tab]->setSelected(tab == static_cast<size_t>(layer));
    // Rounds up to whole rows: 7 pictures need (7 + 2) / 3 = 3 rows, 345 high. Five rows would
    // take 575, so the view stays at 460 and the rest has to be scrolled to.
    const int rows = (KovGuildManager::getImageCountByModifyType(layer) + kColumns - 1) / kColumns;
    materials_->setViewSize(
        scaled(Size{kMaterials.width, std::min(kMaterials.height, kPitch.height * static_cast<float>(rows))}));
    materials_->reload();
}

void KovGuildIconLayer::onMaterialClick(int number) {
    play(UiSound::ok);
    // The new number must be stored before the refill, because fillMaterial() sets the mark by it.
    // Refilling the old and the new material moves the mark without reloading the grid; their
    // indices are one less than their numbers.
    const int before = std::exchange(chosen(), number);
    preview_->setIconInfo(iconInfo());
    for (const int changed : {before, number}) materials_->refill(changed - 1);
}

void KovGuildIconLayer::onConfirmBtnClick() {
    // The text is taken from the preview while the popup is still open; shouldClose() then plays
    // the closing sound.
    notifications().post("MSG_Guild_GuildIconConfirm", Value::create(preview_->getsIconInfo()));
    shouldClose();
}
