#pragma once
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "Classes/framework/data/KovJsonManager.h"
#include "desktop/Stage.h"
#include "server/login/UpdateService.h"
#include "tests/support/RoadTest.h"

using Reply = server::UpdateService::Answer;
using Contents = std::map<std::string, std::string>;  // of files, by name
using Names = std::vector<std::string>;

constexpr const char* kLoggedIn = R"(until "Home beach")";
constexpr int64_t kMegabyte = 1 << 20;
inline const std::string kLarge(2 * kMegabyte, 'L');
inline const Contents kOld = {{"a.txt", "old a"}, {"kept.txt", "kept"}};

class UpdatePhone : public TestPhone {
public:
    int networkType() override { return network; }
    int64_t freeSpace(const std::string&) override { return space; }
    std::string sharedFolder() override { return shared; }
    bool installPackage(const std::string& path) override { return installed.push_back(path), installs; }

    bool installs = true;
    int network = 1;
    int64_t space = 100 * kMegabyte;
    std::string shared;
    Names installed;
};

template <class T>
std::vector<T*> onStage() {
    std::vector<T*> found;
    for (const StageItem& item : readStage()) {
        if (auto* node = dynamic_cast<T*>(item.node.get())) found.push_back(node);
    }
    return found;
}

// A game that has downloaded version 1.0.4 before, and a service whose version 1.0.5 changes one file and adds two.
class UpdateTest : public RoadTest {
protected:
    void SetUp() override;
    void TearDown() override;

    static KovJsonManager& tables() { return *KovJsonManager::sharedInstance(); }

    void put(const std::string& place, const Contents& contents);
    Contents contentsOf(const std::string& place);

    // What becomes of every answer for this path; nothing, without a plan.
    void plan(
        const std::string& path, std::function<void(Reply&)> change = [](Reply&) {});
    void answerCheck(const std::string& body);
    void amendCheck(const std::string& part, const std::string& replacement);

    // What the service was asked for since the last call: the checks, or the files.
    Names asked(bool checks = false);

    void launchIntoStall();  // into a download that hangs in the middle of its large file
    void awaitStall();

    void expectVersion(const std::string& version);
    void expectAsBefore();
    void expectUpdated();
    void expectStop(const std::string& message);  // it comes, and after it not even the start button leads on

    static constexpr const char* kLargeFile = "/1.0.5/deep/b%20b.bin";
    UpdatePhone device;
    std::optional<server::UpdateService> service;

private:
    std::mutex mutex_;
    std::map<std::string, std::function<void(Reply&)>> plans_;
    Names targets_;
};
