/*
 * Draws one letter as a row, with an envelope, title, sender and time. init lays down what stays,
 * the two backgrounds and an empty content node; show then fills that node for a given letter.
 * Since a row is used for one letter after another, whatever depends on the letter has to go into
 * content_.
 */
#include "Classes/social/mail/MailRow.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/mail/KovMailManager.h"
#include "Classes/ui/Written.h"
#include "engine/base/Clock.h"

using namespace engine;

constexpr Point kLeft{0, 0.5f};
constexpr Spot kEnvelope{{22, 56}}, kClip{{54, 30}};
constexpr float kWordsX = 74, kWordsEnd = 384, kTitleY = 82, kSenderY = 51, kTimeY = 20;

static NineSlice* ground(const std::string& picture) {
    NineSlice* const slices = NineSlice::create("Image/Public/BG/" + picture);
    if (slices) slices->setContentSize(scaled(MailRow::kSize));
    return slices;
}

MailRow* MailRow::create() { return make<MailRow>(); }

bool MailRow::init() {
    KovMovableSprite::init();
    setImage(ground("Public_V2_XinXiKuang03_UnActivate.png"), ground("Public_V2_XinXiKuang02_S.png"));
    // Kept apart from the backgrounds, so that show can clear it without losing them.
    place(this, content_ = Node::create(), {{0, 0}, {0, 0}, 1});
    return true;
}

void MailRow::show(const RuvEntity::MailInfo& mail, Handler tapped) {
    setClickEvent(this, std::move(tapped));
    content_->removeAllChildren();
    // A collected letter counts as open too.
    const bool isOpen = mail.status() != KovMailManager::unread;
    placePicture(content_, isOpen ? "Image/Mail/Mail_XinFeng_Open.png" : "Image/Mail/Mail_XinFeng_Unopen.png",
                 kEnvelope);
    if (!mail.rewards().empty()) placePicture(content_, "Image/Mail/Mail_HuiXingZhen.png", kClip);

    placeWritten(content_, "【" + mail.title() + "】", {24}, {{kWordsX, kTitleY}, kLeft}, kWordsEnd - kWordsX);
    const Label* const caption = placeLabel(content_, text("Mail_Sender"), {22}, {{kWordsX, kSenderY}, kLeft});
    // The sender begins where the caption ends, whatever its length in the language. A caption of
    // 60 puts it at 134 and leaves 384 - 134 = 250 for the name.
    const float senderX = kWordsX + designSize(caption).width;
    placeWritten(content_, mail.sender(), {22, kAmber}, {{senderX, kSenderY}, kLeft}, kWordsEnd - senderX);

    const std::tm time = wallClock().local(mail.unixtime());
    // std::tm counts years from 1900 and months from 0, so 124 and 0 stand for January 2024.
    placeLabel(content_, formatText("%04d-%02d-%02d", {time.tm_year + 1900, time.tm_mon + 1, time.tm_mday}),
               {20, kDimBlue}, {{kWordsX, kTimeY}, kLeft});
    placeLabel(content_, formatText("[%02d:%02d]", {time.tm_hour, time.tm_min}), {20, kDimBlue},
               {{kWordsEnd, kTimeY}, {1, 0.5f}});
}
