#pragma once

class KovActivity;
class KovActivityDrawCard;
class KovRichLayer;

// Puts what an event of its kind shows of its tasks into its page; nothing for a kind without tasks. The panels follow
// the tasks and the clock by themselves, and go with the page. Buttons that lead to other screens are the caller's.
//
// What a page leaves room for, in design pixels:
//   "continuousLoginBg", "bg"   day tabs over rewards, 600x225 at (17,15); they fill in "continuousLoginCount", or
//                               "count" and "prefix_1" to "prefix_3"
//   "taskBg"                    a list of 600x320 at (15,15); it fills in "day", the goals that logins have reached
//   "firstRechargeReward"       a strip of 125 in its middle, 100 a reward; "firstRechargeFetch" is its button
//   "rewardBg"                  the same strip over a button of its own: 240 high or more
//   "newServerBg"               630x550
//   the page itself             the time left of a day, 100x26: its foot's middle at (130,415) for the count of
//                               recharges, its lower left corner at (530,370) for gold spent, else at (540,370)
//
// Answers the day tabs of the continuous login, whose day can be chosen from outside; null for other kinds.
KovActivityDrawCard* addEventPanels(const KovActivity& event, KovRichLayer& page);
