// What a command line says, and what is wrong with it.
#include "desktop/Options.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

// Hands command lines to readOptions and checks the fields it fills in or the message it returns,
// which is empty when nothing is wrong. Each line goes through read, which puts a program name in
// front, so the cases list only what a user would type after it.
std::string read(std::vector<const char*> arguments, Options& options) {
    arguments.insert(arguments.begin(), "game");
    return readOptions(static_cast<int>(arguments.size()), arguments.data(), options);
}

TEST(OptionsTest, EveryFlagArrives) {
    Options options;
    EXPECT_EQ(read({"--size", "2048x1536", "--data", "d", "--resources", "r", "--server", "example.org:8002",
                    "--update-server", "10.0.0.1", "--seed", "4294967295", "--offscreen", "--fast", "--sampler",
                    "--script", "s"},
                   options),
              "");
    EXPECT_EQ(options.width, 2048);
    EXPECT_EQ(options.height, 1536);
    // Joined in this order, the three one-letter values show at once that none has landed in
    // another's field.
    EXPECT_EQ(options.dataFolder + options.resourceFolder + options.script, "drs");
    EXPECT_EQ(options.settings["server"], "example.org:8002");
    EXPECT_EQ(options.settings["update-server"], "10.0.0.1");
    // The largest number that fits into 32 bits; one more is refused in the next test.
    EXPECT_EQ(options.seed, 4294967295u);
    EXPECT_TRUE(options.offscreen && options.fast && options.sampler);
}

TEST(OptionsTest, NamesWhatIsWrongAndPointsToHelp) {
    // Each case begins with the argument that the message has to name, as the loop looks for
    // arguments[0] in it.
    const std::vector<std::vector<const char*>> cases = {
        {"--sound"},
        {"loud"},
        {"--size"},
        {"--size", "10"},
        {"--size", "0x10"},
        {"--size", "10x10x"},
        {"--size", "-1x5"},
        {"--seed", "many"},
        {"--seed", "4294967296"},
        {"--server", ":80"},
        {"--server", "a:0"},
        {"--server", ""},
        {"--script", ""},
        {"--update-server", "a:65536"},
    };
    for (const auto& arguments : cases) {
        Options options;
        const std::string wrong = read(arguments, options);
        EXPECT_NE(wrong.find(arguments[0]), std::string::npos) << wrong;
        EXPECT_NE(wrong.find("--help"), std::string::npos) << wrong;
    }
}

TEST(OptionsTest, HelpNamesEveryFlag) {
    // The placeholders are compared too, so rewording WxH in the help fails here.
    for (const char* flag :
         {"--size WxH", "--data DIR", "--resources DIR", "--server HOST[:PORT]", "--update-server HOST[:PORT]",
          "--seed N", "--offscreen", "--fast", "--script FILE", "--sampler", "--help", "--version"}) {
        EXPECT_NE(helpText().find(flag), std::string::npos) << flag;
    }
}

}  // namespace
