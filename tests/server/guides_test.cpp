// Which lessons the server opens, and closes again, for a player who goes his own way.
#include "server/player/Guides.h"

#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/economy/Tasks.h"
#include "server/player/Lessons.h"
#include "tests/support/ServerTest.h"

using namespace RuvEntity;

namespace {

constexpr int kManual = 105004;
constexpr int kManualLesson = 96, kRankingLesson = 14, kDailyLesson = 12, kLevel = 12;

class ServerGuidesTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        logIn();
        // Set after the login, so the lessons up to this level are first considered in the updates
        // that follow.
        player().level = kLevel;
    }

    // What is open after the next request of a player who has still to learn these.
    std::set<int> openWith(std::initializer_list<int> lessons) {
        // Erasing a lesson makes it unlearnt. An empty list changes nothing and just works the
        // guides out anew for the one session.
        for (const int lesson : lessons) player().lessons.erase(lesson);
        server::updateGuides(server->sessions.front(), player());
        return player().guides;
    }
};

TEST_F(ServerGuidesTest, ALessonGoesWithItsMeansAndEndsWithItsDeed) {
    EXPECT_EQ(openWith({kManualLesson}), std::set<int>());
    player().bag[kManual] = 1;
    EXPECT_EQ(openWith({}), std::set<int>{133096001});
    // Losing the manual closes the guide without counting the lesson as learnt, so it opens again
    // with the next manual.
    player().bag.clear();
    EXPECT_EQ(openWith({}), std::set<int>());
    player().bag[kManual] = 1;
    EXPECT_EQ(openWith({}), std::set<int>{133096001});
    server::countDeed(server->sessions.front(), player(), server::Deed::manualRead);
    // The manual is still in the bag; it is the deed that ends the lesson.
    EXPECT_EQ(openWith({}), std::set<int>());
    EXPECT_EQ(player().lessons.count(kManualLesson), 1u);
}

TEST_F(ServerGuidesTest, ALessonOnTheDaysRewardEndsWithTheDay) {
    run(0.1f);  // the login's last request comes before midnight
    server::countDeed(server->sessions.front(), player(), server::Deed::draw);
    EXPECT_EQ(openWith({kDailyLesson}), std::set<int>{133012001});
    engine::wallClock().advance(86400);
    run(0.1f);
    // The guides are read directly here, because the server must close this one by itself when the
    // day changes. The lesson stays unlearnt.
    EXPECT_EQ(player().guides, std::set<int>());
    EXPECT_EQ(player().lessons.count(kDailyLesson), 0u);
}

TEST_F(ServerGuidesTest, AHintLeavesTheButtonThatAForcedLessonNeeds) {
    EXPECT_EQ(openWith({kRankingLesson}), std::set<int>{133014001});
    // The ranking lesson is still unlearnt here, but its guide gives way to the guild's.
    EXPECT_EQ(openWith({server::kGuildLesson}), std::set<int>{133043001});
    player().guides.clear();
    player().lessons.insert(server::kGuildLesson);
    EXPECT_EQ(openWith({}), std::set<int>{133014001});
}

TEST_F(ServerGuidesTest, WhoPlayedBeforeThereWereLessonsGetsNoneOfThePast) {
    player().lessons.clear();
    startServer();
    logIn();
    EXPECT_EQ(player().guides, std::set<int>());
    // Login marks all lessons up to level 12 as learnt and leaves the higher ones.
    for (const server::Lesson& lesson : server::lessons())
        EXPECT_EQ(player().lessons.count(lesson.id) > 0, lesson.level <= kLevel) << lesson.id;
}

}  // namespace
