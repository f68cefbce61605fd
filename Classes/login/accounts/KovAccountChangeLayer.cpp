/*
 * Fills in and sends a login with another account. The two fields and remember_ hold what the
 * player has entered; a row of the drop-down list merely fills them, and everything can still be
 * edited afterwards. onFinish copies them into the manager's new login data and starts the
 * request. The page doesn't wait for the answer itself: leaveAfterLogin closes the account screens
 * once a login succeeds.
 */
#include "Classes/login/accounts/KovAccountChangeLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/AccountFile.h"
#include "Classes/login/accounts/AccountParts.h"
#include "Classes/ui/fields/KovSNTextFieldTTFCursor.h"
#include "engine/base/Log.h"

using namespace engine;

// The account field ends at 184 + 314 = 498 to leave room for the arrow around 530. The password
// field has no arrow and runs to 556, where the right-hand link ends too.
constexpr FormColumns kBesideArrow{48, 184, 314}, kColumns{48, 184, 372};
constexpr FormField kAccount{"LOGIN_AC_ACCOUNT", "LOGIN_ACCOUNT_DEFAULT", 322, 100, kLongestAccount},
    kPassword{"LOGIN_AC_PSWD", "LOGIN_PSWD_DEFAULT", 250, 120, kLongestPassword, true};
constexpr Spot kArrow{{530, 322}};
constexpr Spot kCheckBox{{184, 194}, {0, 0.5f}}, kFindAccount{{184, 150}, {0, 0.5f}},
    kFindPassword{{556, 150}, {1, 0.5f}};
constexpr Size kCheckRow{240, 48};
constexpr Point kMark{24, 24}, kRemember{58, 24}, kFinish{302, 72};

constexpr Spot kList{{184, 294}, {0, 1}, 2};  // over the fields
constexpr Size kListRow{314, 48};
constexpr float kRowGap = 2, kRoomInRow = 290;
constexpr Color kListColor{80, 80, 180}, kRowColor{223, 232, 244};
constexpr Lettering kRowWords{26, {120, 120, 120}};

KovAccountChangeLayer* KovAccountChangeLayer::create(KeyboardLift& lift) { return make<KovAccountChangeLayer>(lift); }

bool KovAccountChangeLayer::init(KeyboardLift& lift) {
    account_ = placeField(this, lift, kBesideArrow, kAccount);
    password_ = placeField(this, lift, kColumns, kPassword);
    placeButton(this, "Public_Btn_DownEX.png", kArrow, [this] { onArrow(); });
    placeCheckBox();
    placeLink(this, "LOGIN_AC_FIND_ACCOUNT", kFindAccount, posting("MSG_LG_FindACCOUNT_Click"));
    placeLink(this, "LOGIN_AC_FIND_PSWD", kFindPassword, posting("MSG_LG_FindPSWD_Click"));
    placeFinishButton(this, "LOGIN_Finish", kFinish, [this] { onFinish(); });
    leaveAfterLogin(this);
    return true;
}

// --- whether the password is kept ---

void KovAccountChangeLayer::placeCheckBox() {
    Node* const row = Node::create();
    row->setContentSize(scaled(kCheckRow));
    placePicture(row, "Image/Login/Login_Check_BG.png", {kMark});
    placeLabel(row, text("LOGIN_AC_REMEMBER_PSWD"), {26, {177, 230, 236}}, {kRemember, {0, 0.5f}});
    // Placed after the box, so that it is drawn over it. setRemember needs this picture and can't
    // be called before.
    cross_ = placePicture(row, "Image/Login/Login_Check_Cross.png", {kMark});

    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(row);
    button->setClickEvent(this, [this] {
        play(UiSound::ok);
        setRemember(!remember_);
        logInfo(remember_ ? "the password is to be remembered" : "the password is to be forgotten");
    });
    place(this, button, kCheckBox);
}

void KovAccountChangeLayer::setRemember(bool remember) {
    remember_ = remember;
    cross_->setVisible(remember);
}

// --- what this device remembers ---

void KovAccountChangeLayer::onArrow() {
    play(UiSound::ok);
    // A second tap on the arrow closes the list. The member is emptied first, and the local
    // reference keeps the node alive until it has been removed.
    if (const Ref<Node> open = std::exchange(dropDown_, nullptr)) return open->removeFromParent();
    // Read anew at each opening. The rows know only their index, so known_ must not change while
    // the list is open.
    known_ = readAccountList();
    if (known_.empty()) return;

    // Each row brings its own gap, and one more closes the list: three accounts need 3 * 50 + 2 =
    // 152.
    const float step = kListRow.height + kRowGap, height = step * static_cast<float>(known_.size()) + kRowGap;
    dropDown_ = ColorLayer::create(kListColor, scaled(Size{kListRow.width, height}));
    // A plain pointer, since a counted one inside the list's own listener would keep the list
    // alive for good.
    const auto isInside = [list = dropDown_.get()](Touch& touch) { return list->containsWorldPoint(touch.location()); };
    dropDown_->listenToTouches({isInside, {}, {}, {}, true});
    for (size_t i = 0; i < known_.size(); ++i) {
        Node* const look = ColorLayer::create(kRowColor, scaled(Size{kListRow.width - 2 * kRowGap, kListRow.height}));
        fitWidth(placeLabel(look, known_[i].getsAccount(), kRowWords, middle()), kRoomInRow);
        KovMovableSprite* const row = KovMovableSprite::create();
        row->setImage(look);
        row->setClickEvent(this, [this, i] { onRow(i); });
        // Rows hang from their top left corners, counted from above: in a list of 152 they start
        // at 150, 100 and 50, and the last ends at 2, one gap above the edge.
        place(dropDown_, row, {{kRowGap, height - kRowGap - step * static_cast<float>(i)}, {0, 1}});
    }
    place(this, dropDown_, kList);
}

// Runs only from a row of the open list, so dropDown_ is set and the index lies within known_.
void KovAccountChangeLayer::onRow(size_t index) {
    play(UiSound::ok);
    const KovLoginData& chosen = known_[index];
    *KovLoginManager::getInstance()->getpNewLoginData() = chosen;
    account_->setString(chosen.getsAccount());
    // Empties the field for an account without a kept password, or the one typed before would stay
    // beside the new name.
    password_->setString(chosen.getbRememberPSWD() ? chosen.getsPassword() : "");
    setRemember(chosen.getbRememberPSWD());
    // Left to the end, because the tapped row lies in the list and goes with it.
    std::exchange(dropDown_, nullptr)->removeFromParent();
}

void KovAccountChangeLayer::onFinish() {
    play(UiSound::ok);
    KovLoginManager& manager = *KovLoginManager::getInstance();
    // Overwrites just these three values. The rest, such as the server number, stays as onRow
    // copied it.
    manager.getpNewLoginData()->setsAccount(account_->getString());
    manager.getpNewLoginData()->setsPassword(password_->getString());
    manager.getpNewLoginData()->setbRememberPSWD(remember_);
    manager.onLogin_Req();
}
