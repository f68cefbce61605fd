// A screen at rest asks for no memory. The address sanitizer does the counting, so there is no such test without it.
#ifdef __SANITIZE_ADDRESS__
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"
#include "engine/text/Label.h"
#include "tests/support/Allocations.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

using RestTest = EngineTest;

TEST_F(RestTest, AFrameInWhichNothingChangesAllocatesNothing) {
    Label* label = Label::create("Nothing new for a long while");
    scene->addChild(label);
    const std::string text = label->text();
    scheduler().every(label, "clock", 0.1f, [&](float) { label->setText(text); });
    scheduler().everyFrame(label, "place", [=](float) { label->setPosition(10, 10); });
    label->run(forever(sequence({delay(0.2f), call([] {})})));
    run(1);

    EXPECT_EQ(allocationsOf([&] { run(1); }), 0);
    EXPECT_GT(allocationsOf([&] { label->setText(text + text); }), 0);
}

}  // namespace
#endif
