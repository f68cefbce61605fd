/*
 * Turns announcements from the server into coloured words and shows them one at a time. A message
 * picks its format from the table read in `init`, and the composed text goes into `waiting_` as
 * often as the format says. `onShowNext` hands the front entry to the banner and is called again
 * by "MSG_Marquee_ShowEnd", until the queue is empty and `isShowing_` falls back to false.
 */
#include "Classes/main/KovMarqueeManager.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/framework/Lookup.h"
#include "Classes/main/KovMarqueeShowLayer.h"
#include "chat.pb.h"
#include "engine/base/Notifications.h"

using namespace engine;

// "RRGGBB"; what is no digit counts as 0.
static Color colorOf(const std::string& code) {
    // Digits past the end count as 0 too: "FF80" gives 255, 128, 0.
    const auto digit = [&code](size_t at) {
        const char c = at < code.size() ? code[at] : '0';
        if (c >= '0' && c <= '9') return c - '0';
        if (c >= 'a' && c <= 'f') return c - 'a' + 10;
        return c >= 'A' && c <= 'F' ? c - 'A' + 10 : 0;
    };
    const auto part = [&digit](size_t at) { return static_cast<uint8_t>(digit(at) * 16 + digit(at + 1)); };
    return {part(0), part(2), part(4)};
}

KovMarqueeFormatData::KovMarqueeFormatData(const TableRow& row)
    : nRepeatCount(row.i("RepeatCount")), vParamsList(row.list("Format")) {
    for (const std::string& code : row.list("Color")) vColorList.push_back(colorOf(code));
}

std::vector<MarqueeWords> KovMarqueeFormatData::compose(const std::vector<std::string>& sent) const {
    std::vector<MarqueeWords> all;
    if (sent.empty() || vParamsList.empty()) return all;
    all.push_back({vParamsList.front(), {}});
    // Fixed and sent words take turns: the format A, B, C with x and y sent gives A x B y C. With
    // a single colour in the table it ends after B.
    for (size_t i = 0; i < sent.size() && i < vColorList.size(); ++i) {
        all.push_back({sent[i], vColorList[i]});
        if (i + 1 < vParamsList.size()) all.push_back({vParamsList[i + 1], {}});
    }
    return all;
}

void KovMarqueeManager::init() {
    for (const TableRow& row : Table("Chat_Marquee_Config"))
        formats_.insert_or_assign(row.i("ID"), KovMarqueeFormatData(row));
    observe<RuvEntity::CMD_CHAT_STC_SENDMARQUEERECORD>(this, [this](const auto& message) { onGetMarquee(message); });
    notifications().observe(this, "MSG_Marquee_ShowEnd", [this](Object*) { onShowNext(); });
}

void KovMarqueeManager::shutDown() {
    if (banner_) banner_->removeFromParent();
    Singleton::shutDown();
}

const KovMarqueeFormatData* KovMarqueeManager::getFormatDataById(int id) const { return lookUp(formats_, id); }

void KovMarqueeManager::onGetMarquee(const RuvEntity::CMD_CHAT_STC_SENDMARQUEERECORD& message) {
    const KovMarqueeFormatData* const format = getFormatDataById(message.id());
    if (!format) return;
    const auto words = format->compose({message.paramlist().begin(), message.paramlist().end()});
    for (int i = 0; i < format->getnRepeatCount(); ++i) waiting_.push_back(words);
    // While one is showing, its end fetches the next, so nothing is started here.
    if (!isShowing_) onShowNext();
}

void KovMarqueeManager::onShowNext() {
    isShowing_ = !waiting_.empty();
    if (!isShowing_) return;
    // The banner is made for the first announcement and reused for later ones.
    if (!banner_) {
        banner_ = KovMarqueeShowLayer::create();
        scenes().getpDeviceLayer()->addChild(banner_, KovMarqueeShowLayer::kZ);
    }
    // Taken out before it runs, so the queue holds just what is still to come.
    const auto words = std::move(waiting_.front());
    waiting_.pop_front();
    banner_->run(words);
}
