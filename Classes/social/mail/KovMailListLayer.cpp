/*
 * Shows the letters of KovMailManager as a scrolling list with one button for all goods. The layer
 * works on its own copy of the manager's list, which onRefresh renews on "MSG_Mail_Refresh"
 * together with the rows, the words for an empty box and the grey of the button. Taps go the other
 * way: they open a letter or send a request through the manager, whose message then brings the
 * change back here.
 */
#include "Classes/social/mail/KovMailListLayer.h"

#include <algorithm>

#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/mail/KovMailInfoLayer.h"
#include "Classes/social/mail/KovMailManager.h"
#include "Classes/social/mail/MailRow.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;

constexpr Size kPanel{481, 544}, kFrame{506, 569};
constexpr Spot kPanelAt{{371, 18}, {0, 0}}, kPlate{{kPanel.width / 2, 550}}, kList{{19, 82}, {0, 0}};
constexpr Spot kEmptyWords{{kPanel.width / 2, 290}}, kCollectAll{{kPanel.width / 2, 38}};
constexpr Grid::Layout kRows{{445, 415}, 1, {445, 120}, {30, 5}};
constexpr float kRim = 12;  // that the frame stands out by
constexpr int kCloseSound = 136200011;

KovMailListLayer* KovMailListLayer::create() { return make<KovMailListLayer>(); }

bool KovMailListLayer::init() {
    initPanel(KovLayerIndex::mailList, "Public_BG_TouMingDi.png", kPanel, kPanelAt);
    // The frame is 25 wider and higher than the panel, so it stands out by about 12 on each side.
    // The rectangle is widened to take that rim in.
    const Rect panel = pPanel->boundingBox();
    const float rim = scaled(kRim);
    addUIRect({panel.x - rim, panel.y - rim, panel.width + 2 * rim, panel.height + 2 * rim});
    placeNineSlice(pPanel, "Image/Public/BG/Public_BG_JianBianDi.png", kPanel, middle());
    placeBigFrame(pPanel, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kFrame, middle());
    placeNamePlate(pPanel, "Mail.png", kPlate);
    addCloseButton();

    list_ = Grid::create<MailRow>(kRows, {[this] { return static_cast<int>(mails_.size()); }, MailRow::create,
                                          [this](MailRow& row, int index) {
                                              // The index counts in mails_, so rows and copy have
                                              // to change together, as onRefresh sees to.
                                              row.show(mails_[static_cast<size_t>(index)],
                                                       [this, index] { onMailClick(index); });
                                          }});
    place(pPanel, list_, kList);
    emptyWords_ = placeLabel(pPanel, text("Mail_Empty"), {26, kDimBlue}, kEmptyWords);
    collectAll_ = placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kCollectAll, text("Mail_RecieveAll"),
                              {26, {73, 24, 14}}, [this] { onRecieveAllEvent(); });

    mails().onUpdateMailList();
    // Follows only now, because onRefresh uses the list, the words and the button made above.
    follow(this, {"MSG_Mail_Refresh"}, [this] { onRefresh(); });
    return true;
}

void KovMailListLayer::shouldClose() {
    playSound(kCloseSound);
    close();
}

void KovMailListLayer::onRefresh() {
    mails_ = mails().getvMailList();
    list_->reloadKeepingOffset();
    emptyWords_->setVisible(mails_.empty());
    // Grey is just the look; onRecieveAllEvent asks hasGoods again for itself.
    setGrey(*collectAll_, !hasGoods());
}

bool KovMailListLayer::hasGoods() const {
    return std::any_of(mails_.begin(), mails_.end(), [](const auto& mail) { return !mail.rewards().empty(); });
}

void KovMailListLayer::onMailClick(int index) {
    // Creating the layer marks an unread letter as read, which may replace mails_ by way of
    // onRefresh. After this line the index may stand for another letter.
    scenes().pushPopupLayer(KovMailInfoLayer::create(mails_[static_cast<size_t>(index)]), KovAnimationType::grow);
    mails().onUpdateMailList();
}

void KovMailListLayer::onRecieveAllEvent() {
    // An empty guid asks for the goods of every letter that has some.
    if (hasGoods()) return mails().onReceiveReward_Req("");
    KovWarningBox::show(text("Mail_NoReward"));
    play(UiSound::refuse);
}
