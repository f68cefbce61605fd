/*
 * Checks how long counted objects live and how a Value reads as each kind. Probe raises a flag
 * when it is destroyed, which lets the tests see the moment at which the last owner lets go. What
 * has no owner stays until releaseFrameObjects, which these tests call themselves because no frame
 * runs here.
 */
#include <gtest/gtest.h>

#include "engine/base/Value.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

struct Probe : Object {
    explicit Probe(bool* gone) : gone(gone) {}
    ~Probe() override {
        // Taking and dropping a reference during destruction must not destroy the object a second
        // time, and a Weak made now must already be empty.
        const Ref<Probe> again(this);  // as a callback of a dying owner may do
        EXPECT_FALSE(Weak<Probe>(this));
        *gone = true;
    }
    bool* gone;
};

TEST(Object, LivesForItsOwnersAndTellsItsWatchers) {
    bool gone = false;
    Ref<Probe> owner(new Probe(&gone));
    const Weak<Probe> watcher(owner);
    Ref<Object> second = owner;
    owner = nullptr;
    EXPECT_TRUE(watcher);
    second = nullptr;
    EXPECT_TRUE(gone);
    EXPECT_FALSE(watcher);
}

TEST(Object, FrameKeepsWhatNobodyOwnsYet) {
    bool gone = false;
    keepForFrame(new Probe(&gone));
    EXPECT_FALSE(gone);
    releaseFrameObjects();
    EXPECT_TRUE(gone);
}

TEST(Value, ReadsAsAnyKind) {
    struct Case {
        Value* value;
        int64_t integer;
        double real;
        bool flag;
        const char* text;
    };
    // Text is read as far as its leading number goes, so "12.5kg" gives 12 and 12.5; empty text
    // and "0" are false.
    for (const Case& c :
         {Case{Value::create("12.5kg"), 12, 12.5, true, "12.5kg"}, Case{Value::create(""), 0, 0, false, ""},
          Case{Value::create("0"), 0, 0, false, "0"}, Case{Value::create(-7), -7, -7, true, "-7"},
          Case{Value::create(2.5), 2, 2.5, true, "2.5"}, Case{Value::create(true), 1, 1, true, "1"}}) {
        EXPECT_EQ(c.value->integer(), c.integer) << c.text;
        EXPECT_EQ(c.value->real(), c.real) << c.text;
        EXPECT_EQ(c.value->flag(), c.flag) << c.text;
        EXPECT_EQ(c.value->text(), c.text);
    }
    releaseFrameObjects();
}

}  // namespace
