/*
 * Builds the rows, buttons and links that the account pages and popups share, so that they look
 * alike. A form passes its FormColumns to each row, which puts the words at one x and the field at
 * another, both centred on the row's y. Positions go to the place functions in design pixels,
 * while sizes given straight to a node are put through scaled() first. Buttons either run the
 * handler that they are given or, by way of posting(), tell the screen behind them what to show
 * next.
 */
#include "Classes/login/accounts/AccountParts.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/fields/KeyboardLift.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr const char* kFieldFrame = "Image/Login/Public_Frame_DengLuDiKuang.png";
constexpr float kFieldHeight = 54, kTyped = 26, kFieldMargin = 10;
constexpr Color kTypedColor{64, 240, 242};
constexpr Lettering kWords{26, {177, 230, 236}}, kLink{22, {64, 240, 242}};
constexpr Lettering kOnFinish{32, {255, 255, 255}, 5, {70, 17, 4}, -7},
    kOnCode{24, {255, 255, 255}, 4, {12, 26, 28}, -6};
constexpr float kWordsGap = 12;
constexpr float kLinkHeight = 44, kLineBelow = 14;  // of what the finger has to hit; from the words' middle

static void placeWords(Node* panel, const FormColumns& columns, const char* words, float y) {
    // The words must end before the field: with columns at 60 and 200 they get 200 - 60 - 12 = 128
    // pixels.
    const Spot spot{{columns.words, y}, {0, 0.5f}};
    fitWidth(placeLabel(panel, text(words), kWords, spot), columns.field - columns.words - kWordsGap);
}

KovSNTextFieldTTFCursor* placeField(Node* panel, KeyboardLift& lift, const FormColumns& columns, const FormField& row) {
    placeWords(panel, columns, row.words, row.y);
    auto* const field = KovSNTextFieldTTFLayer::create(kFieldFrame, scaled(Size{columns.width, kFieldHeight}),
                                                       kGameFont, kTypedColor, scaled(kTyped));
    if (row.placeholder) field->getpDefultFont()->setText(text(row.placeholder));
    place(panel, field, {{columns.field, row.y}, {0, 0.5f}, 1});
    KovSNTextFieldTTFCursor* const typed = field->getpTTFCursor();
    typed->setnLimitFontCount(row.limit);
    typed->setbIsPassword(row.isSecret);
    // The lift gets the typed part together with the rise, for each row needs its own height to
    // stay clear of the keyboard.
    lift.add(*typed, row.rise);
    return typed;
}

void placeAccount(Node* panel, const FormColumns& columns, const char* words, const std::string& account, float y) {
    placeWords(panel, columns, words, y);
    Node* const frame = placeNineSlice(panel, "Public_Frame_MingZiKuang_XiChang.png", {columns.width, kFieldHeight},
                                       {{columns.field, y}, {0, 0.5f}});
    const Spot spot{{kFieldMargin, kFieldHeight / 2}, {0, 0.5f}};
    // Leaves the margin free on both sides: a frame of 320 has room for 300.
    fitWidth(placeLabel(frame, account, {kTyped, kTypedColor}, spot), columns.width - 2 * kFieldMargin);
}

void placeFinishButton(Node* panel, const char* words, Point at, KovMovableSprite::Handler clicked) {
    placeButton(panel, "Login_MG_Finish_N.png", {at}, text(words), kOnFinish, std::move(clicked));
}

void placeCodeButton(Node* panel, Point at, KovMovableSprite::Handler clicked) {
    placeButton(panel, "Login_MG_IdCode_N.png", {at}, text("LOGIN_GET_IDCODE"), kOnCode, std::move(clicked));
}

// The label sits in the middle of a taller node, and that node is the button's image, so a finger
// can hit more than the small letters.
void placeLink(Node* panel, const char* words, const Spot& spot, KovMovableSprite::Handler clicked) {
    Label* const label = createLabel(text(words), kLink);
    Node* const link = Node::create();
    link->setContentSize({label->contentSize().width, scaled(kLinkHeight)});
    place(link, label, middle());
    Sprite* const line = placePicture(link, "Login_Line.png", middle({0, -kLineBelow}));
    // Stretches the line to the words' width: words of 110 over a picture of 55 give a scale of 2.
    // A picture without width would divide by zero.
    if (line->contentSize().width > 0) line->setScale(label->contentSize().width / line->contentSize().width, 1);

    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(link, nullptr, true);
    button->setClickEvent(panel, std::move(clicked));
    place(panel, button, spot);
}

// Captures the pointer and not the text, so the name must outlive the button, as a literal does.
KovMovableSprite::Handler posting(const char* notification) {
    return [notification] {
        play(UiSound::ok);
        notifications().post(notification);
    };
}

// KovAccountManageLayer listens for this and closes, and the popups on its panel go with it.
void leaveAccountScreens() { notifications().post("MGS_LG_CloseRegister_Click"); }

void leaveAfterLogin(Object* owner) {
    notifications().observe(owner, "MSG_LG_Register_Login", [](Object*) { leaveAccountScreens(); });
}
