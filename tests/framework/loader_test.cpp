// The loader: a worker reads, each frame takes over one item, and no item is ever lost.
#include <rapidjson/document.h>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/loading/KovResManager.h"
#include "Classes/framework/loading/KovSkeletonManager.h"
#include "engine/app/PendingWork.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Texture.h"
#include "engine/files/Files.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Hands files and steps to the shared loader, runs frames, and reads from a log what each frame
// took over. frameAfterWork waits for the worker first, which makes the reports predictable. note
// writes them as loaded+failed/total, and step writes its name. The loader outlives a test, so
// TearDown empties it.
class LoaderTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        files().setSearchPaths({folder(), kResourceFolder});
        // 2 x 3 pixels of four bytes each make 24.
        Image image{2, 3, true, std::vector<uint8_t>(24, 255)};
        ASSERT_TRUE(writePng(image, folder() + "a.png"));
        const std::string picture = readFile(folder() + "a.png");
        ASSERT_TRUE(writeFile(folder() + "broken.png", picture.substr(0, picture.size() / 2)));  // its size is there
        for (const char* file : {"b.txt", "bare.plist", "figure.json"}) ASSERT_TRUE(writeFile(folder() + file, "{}"));
    }
    void TearDown() override {
        loader->removeAll();
        EngineTest::TearDown();
    }
    void frameAfterWork() {
        ASSERT_TRUE(PendingWork::wait(10));
        frame();
    }
    KovResManager::Callback note() {
        return [this](const KovResResult& result) {
            seen += std::to_string(result.nLoaded) + "+" + std::to_string(result.nFailed) + "/" +
                    std::to_string(result.nTotal) + " ";
            messages += result.sMessage;
        };
    }
    std::function<void()> step(const char* name) {
        return [this, name] { seen += name; };
    }

    KovResManager* const loader = KovResManager::sharedInstance();
    std::string seen, messages;
};

TEST_F(LoaderTest, TakesOverOneItemAFrameInOrder) {
    expectWarning("can't load broken.png");
    expectWarning("can't load bare.plist");
    // The total is 6: four files and two steps. b.txt and the nullptr aren't counted. Files come
    // before steps, and a step runs before its own report, hence "one 3+2/6 ".
    loader->loadMultiAsync({"a.png", "b.txt", "broken.png", "bare.plist", "Image/Public/Public_Pre.plist"},
                           {step("one "), nullptr, step("two ")}, scene, note());
    EXPECT_EQ(seen, "");
    for (const char* part : {"1+0/6 ", "1+1/6 ", "1+2/6 ", "2+2/6 ", "one 3+2/6 ", "two 4+2/6 "}) {
        seen.clear();
        frameAfterWork();
        EXPECT_EQ(seen, part);
    }
    EXPECT_EQ(messages, "Can't open " + folder() + "broken.pngCan't open " + folder() + "bare.plist");
    EXPECT_TRUE(textures().contains(folder() + "a.png"));
    EXPECT_TRUE(frames().contains("Public_Btn_Lan_N.png"));
    seen.clear();
    run(0.1f);
    EXPECT_EQ(seen, "");
}

TEST_F(LoaderTest, AFileIsReadOnceAndStaysForAllWhoAskedForIt) {
    loader->loadMultiAsync({"a.png", "a.png"}, {}, scene, note());
    frameAfterWork();
    // The file goes before its second item is taken over, so that item and the later request
    // depend on the first reading.
    std::remove((folder() + "a.png").c_str());
    frameAfterWork();
    loader->loadAsync("a.png", scene, note());
    frameAfterWork();
    EXPECT_EQ(seen, "1+0/2 2+0/2 1+0/1 ");
    ASSERT_TRUE(writeFile(folder() + "a.png", "so that its name is found"));
    // The picture was asked for three times and is given back once, so the texture stays. Dropping
    // what the scene holds removes it.
    loader->removeForFile("a.png");
    EXPECT_TRUE(textures().contains(folder() + "a.png"));
    loader->removeImageForTarget(scene);
    EXPECT_FALSE(textures().contains(folder() + "a.png"));
}

TEST_F(LoaderTest, ASkeletonNeedsOnlyItsTextAndIsNotReadAgain) {
    // SetUp writes no figure.atlas, and it still counts as loaded.
    loader->loadMultiAsync({"figure.atlas", "figure.json"}, {}, scene, note());
    frameAfterWork();
    frameAfterWork();
    EXPECT_EQ(seen, "1+0/2 2+0/2 ");
    // From here on the text has to come from memory, for both ways of asking.
    std::remove((folder() + "figure.json").c_str());
    EXPECT_EQ(KovSkeletonManager::sharedInstance()->getJsonContent("figure.json"), "{}");
    rapidjson::Document document;
    EXPECT_TRUE(JsonHelperToLoadFromFile("figure.json", document));
}

TEST_F(LoaderTest, AnEmptyLoadCompletes) {
    loader->loadMultiAsync({"b.txt"}, {nullptr}, scene, note());
    EXPECT_EQ(seen, "");
    // There is nothing to count, yet the report comes: once, and in a later frame, not from within
    // the call.
    run(0.1f);
    EXPECT_EQ(seen, "0+0/0 ");
}

TEST_F(LoaderTest, ACancelledLoadEndsAtOnceEvenFromItsOwnStep) {
    const Ref<Node> other = Node::create();
    // The second step cancels what the scene is loading. Its own load ends without another report
    // and without b, and the waiting load with c goes too; the one for other remains.
    loader->loadMultiAsync({}, {step("a "), [&] { loader->cancel(scene); }, step("b ")}, scene, note());
    loader->loadMultiAsync({"a.png"}, {step("c ")}, scene, note());
    loader->loadMultiAsync({}, {step("d ")}, other, note());
    ASSERT_TRUE(PendingWork::wait(10));
    run(0.1f);
    EXPECT_EQ(seen, "a 1+0/3 d 1+0/1 ");

    seen.clear();
    loader->loadMultiAsync({}, {[&] { loader->cancel(scene); }}, scene, note());  // the last step of all
    // This owner is gone after the next line. Its step still runs, but the report is dropped.
    loader->loadMultiAsync({}, {step("e ")}, Ref<Node>(Node::create()), note());
    releaseFrameObjects();
    run(0.1f);
    EXPECT_EQ(seen, "e ");
}

// Frames and worker race here as they do on a phone.
TEST_F(LoaderTest, TheLastItemIsNeverLost) {
    int done = 0;
    for (int i = 1; i <= 300; ++i) {
        // A new name in each round keeps an earlier result from answering. The file doesn't exist,
        // and a failed item has to be reported too.
        loader->loadAsync("b" + std::to_string(i) + ".json", scene, [&](const KovResResult&) { ++done; });
        while (!PendingWork::wait(0)) frame();
        // wait(0) doesn't block, so the frames above may meet the worker at any point of its work.
        // Once it is idle, this single frame has to be enough for the report.
        frame();
        ASSERT_EQ(done, i);
        expectWarning("can't load b" + std::to_string(i) + ".json");
    }
}

}  // namespace
