/*
 * Fills one row of the list from an event and keeps its time line current. setData sets the
 * picture, name and dot and hands the time to followClock, whose callback goes through showTime,
 * timeOf and tell to find the words. That callback keeps a reference to the event, so the record
 * must outlive it.
 */
#include "Classes/economy/events/KovActivityCell.h"

#include <algorithm>

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/PanelParts.h"
#include "engine/base/Clock.h"

using namespace engine;

constexpr Point kIcon{58, 56}, kTitle{114, 74}, kTitleAlone{114, 56}, kTime{114, 36};
constexpr float kWordsWidth = 246;
constexpr Size kInside{374, 102};  // lower than the row's: the list would cut the dot of the first
constexpr Lettering kTitleLetters{28, kIceBlue}, kTimeLetters{22, kCyan};
constexpr Color kEndedGrey{186, 196, 208};  // can be read on the chosen row too

constexpr int kMinute = 60, kHour = 3600, kDay = 86400;

// The texts for a moment to come: by the clock's time, or by how far away it is.
struct Wording {
    const char *today, *days, *hours, *minutes;
};
constexpr Wording kEnds{"Activity_Format_8", "Activity_Format_9", "Activity_Format_39", "Activity_Format_40"},
    kBegins{"Activity_Format_31", "Activity_Format_32", "Activity_Format_37", "Activity_Format_38"};

// The divisions round down: at 23:30 a moment at 01:10 the next day, 6000 seconds off, reads as 1
// hour. With less than a minute left it still says 1 rather than 0.
static std::string tell(const Wording& wording, int moment) {
    const KovActivityManager& events = *KovActivityManager::sharedInstance();
    const std::tm then = wallClock().local(moment);
    if (events.isToday(moment)) return text(wording.today, then.tm_hour, then.tm_min);
    const int left = events.secondsUntil(moment);
    if (left >= kDay) return text(wording.days, left / kDay);
    if (left >= kHour) return text(wording.hours, left / kHour);
    return text(wording.minutes, std::max(left / kMinute, 1));
}

// Empty for an event that always runs, and for those whose page counts the days itself.
static std::string timeOf(const KovActivity& event) {
    const KovActivityType type = event.getnType();
    const int begin = event.getnValidBeginTime(), end = event.getnValidEndTime();
    if (type == KovActivityType::notice || type == KovActivityType::continuousLogin || event.countsByDay()) return "";
    if (begin == 0 && end == 0) return "";
    if (event.isExpired()) return text("Activity_Format_7");
    // An event that is neither over nor valid must lie ahead, which is why isExpired() is asked
    // before.
    return event.isValid() ? tell(kEnds, end) : tell(kBegins, begin);
}

KovActivityCell* KovActivityCell::create() { return make<KovActivityCell>(); }

bool KovActivityCell::init() {
    KovMovableSprite::init();
    setImage(createPicture("Activity_Bar_N.png"), createPicture("Activity_Bar_S.png"));
    title_ = placeLabel(this, "", kTitleLetters, {kTitle, {0, 0.5f}, 1});
    time_ = placeLabel(this, "", kTimeLetters, {kTime, {0, 0.5f}, 1});
    place(this, inside_ = Node::create(), {{}, {0, 0}, 1});
    inside_->setContentSize(scaled(kInside));
    return true;
}

void KovActivityCell::setData(const KovActivity& event) {
    if (icon_) icon_->removeFromParent();
    icon_ = placePicture(inside_, "Image/Activity/Icon/" + event.getsIcon() + ".png", {kIcon});
    followClock(this, [this, &event] { showTime(event); });
    title_->setText(event.getsName());
    // Reads the text that showTime writes, so the clock has to be followed first. Whether that
    // text is empty rests on the event's type and window, not on the hour, so the title needn't
    // move as time goes on.
    title_->setPosition(scaled(time_->text().empty() ? kTitleAlone : kTitle));
    fitWidth(title_, kWordsWidth);
    placeRedDot(inside_, event.hasNotify());
}

void KovActivityCell::showTime(const KovActivity& event) {
    time_->setText(timeOf(event));
    time_->setTextColor(event.isValid() ? kCyan : event.isExpired() ? kEndedGrey : kAmber);
}
