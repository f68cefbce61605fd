/*
 * Plays the commands in order, a part in each frame. step performs the command under way and goes
 * on until one is not done. A command that sends input passes from start, through down where a
 * finger is used, to sent, and ends a step later, when the game has had a frame to react. Those
 * that look for something read the stage anew at each step, and keepTrying ends the script through
 * fail once their patience is used up.
 */
#include "desktop/ScriptPlayer.h"

#include <algorithm>
#include <filesystem>

#include "Classes/ui/guide/KovForceGuideLayer.h"
#include "desktop/Stage.h"
#include "engine/app/Application.h"
#include "engine/app/Director.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/widgets/Menu.h"

using namespace engine;

namespace {

constexpr int kFinger = 0;
constexpr float kPatience = 10;      // game seconds, unless the command gives its own
constexpr float kTolerance = 1e-3f;  // frames add up to whole seconds only nearly
constexpr float kStill = 2;          // design pixels a frame: the end of a slide, or a button that breathes

bool contains(const std::string& text, const std::string& part) { return text.find(part) != std::string::npos; }

bool isPicture(const StageItem& item, const std::string& name) {
    return item.picture == name || std::filesystem::path(item.picture).filename() == name;
}

// The topmost that shows just this; failing that, the topmost that shows it among other words.
const StageItem* find(const std::vector<StageItem>& stage, const std::string& text) {
    const StageItem* partly = nullptr;
    // The stage is in drawing order, so a search from its end meets the topmost first. The answer
    // points into the stage that was given, which must outlive it.
    for (auto item = stage.rbegin(); item != stage.rend(); ++item) {
        // Nodes without a size are listed too, but offer no point to touch.
        if (item->onView.width <= 0 || item->onView.height <= 0) continue;
        if (item->text == text || isPicture(*item, text)) return &*item;
        if (!partly && contains(item->text, text)) partly = &*item;
    }
    return partly;
}

bool isWithin(const Node* node, const Node* ancestor) {
    while (node && node != ancestor) node = node->parent();
    return node != nullptr;
}

// A forced step of the tutorial presses its button itself. And a button's picture may stand beside the menu whose item
// takes the touch.
bool pressesFor(const Node& target, const Node& taker) {
    if (const auto* step = dynamic_cast<const KovForceGuideLayer*>(&taker)) return step->isPressing();
    if (!dynamic_cast<const Menu*>(&taker) || taker.parent() != target.parent()) return false;
    // Only a selected item counts, and its middle must lie on the target, so another button of the
    // same menu does not pass for it.
    return std::any_of(taker.children().begin(), taker.children().end(), [&](const Ref<Node>& child) {
        const auto* item = dynamic_cast<const MenuItem*>(child.get());
        const Size size = child->contentSize();
        return item && item->isSelected() &&
               target.containsWorldPoint(child->convertToWorldSpace({size.width / 2, size.height / 2}));
    });
}

// What lies over the target and took the touch in its place; empty when nothing did.
std::string obstacle(const Node& target) {
    // When nothing took the touch, or the target has left the stage, there is no obstacle to name,
    // and tapText lifts the finger.
    if (!input().lastTaker().exists || !target.isOnStage()) return {};
    const Node* taker = input().lastTaker().node.get();
    if (!taker || !taker->isOnStage() || !taker->isShown()) return "thing that has just gone";
    if (isWithin(&target, taker) || isWithin(taker, &target) || pressesFor(target, *taker)) return {};
    const std::vector<StageItem> stage = readStage();
    const auto place = [&](const Node* node) {
        return std::find_if(stage.begin(), stage.end(), [&](const StageItem& item) { return item.node == node; });
    };
    const auto over = place(taker);
    // Later in the list means drawn above. For a target that is not listed, place gives the end,
    // which nothing exceeds, so the answer is empty.
    return over != stage.end() && over > place(&target) ? over->kind : "";
}

std::string textsOnScreen() {
    std::string texts;
    for (const StageItem& item : readStage()) {
        if (!item.text.empty()) texts += (texts.empty() ? "" : " | ") + item.text;
    }
    std::replace(texts.begin(), texts.end(), '\n', ' ');
    return texts.empty() ? "no text" : texts;
}

}  // namespace

ScriptPlayer::ScriptPlayer(std::vector<ScriptCommand> commands, std::string folder, std::function<Image()> picture)
    : commands_(std::move(commands)), folder_(std::move(folder)), picture_(std::move(picture)) {}

void ScriptPlayer::step(float seconds) {
    elapsed_ += seconds;
    while (!isOver() && perform(commands_[next_])) {
        // quit has already put next_ at the end. One further, and isOver, which tests for
        // equality, would miss it.
        if (!isOver()) ++next_;
        elapsed_ = 0;
        phase_ = Phase::start;
        target_ = nullptr;
    }
}

bool ScriptPlayer::perform(Command command) {
    if (phase_ == Phase::sent) return true;
    const std::string& name = command.name;
    const std::vector<float>& n = command.numbers;
    // Sixty frames of 1/60 s may add up to 0.99999, which without the tolerance would cost wait 1
    // another frame.
    if (name == "wait") return elapsed_ + kTolerance >= n[0];
    if (name == "until") return awaitText(command, true);
    if (name == "gone") return awaitText(command, false);
    if (name == "tap") return n.empty() ? tapText(command) : touch({n[0], n[1]}, {n[0], n[1]}, 0);
    if (name == "hold") return touch({n[0], n[1]}, {n[0], n[1]}, n[2]);
    if (name == "drag") return touch({n[0], n[1]}, {n[2], n[3]}, n[4]);
    if (name == "type") return type(command);
    if (name == "key") return back();
    if (name == "background") application().enteredBackground();
    if (name == "foreground") application().willEnterForeground();
    if (name == "shot") return shot(command);
    if (name == "dump") return dump(command);
    if (name == "quit") return quit(command);
    return true;
}

bool ScriptPlayer::awaitText(Command command, bool present) {
    // Unlike tap, this goes by texts alone, not by picture names, and a part of a text is enough.
    const std::vector<StageItem> stage = readStage();
    const bool shown = std::any_of(stage.begin(), stage.end(),
                                   [&](const StageItem& item) { return contains(item.text, command.text); });
    if (shown == present) return true;
    return keepTrying(command, command.numbers.empty() ? kPatience : command.numbers[0],
                      present ? "it did not come" : "it stayed");
}

// The game itself tells whether a touch gets through: the finger comes down, and where something else takes it the
// touch is cancelled, which clicks nothing, and tried again.
bool ScriptPlayer::tapText(Command command) {
    // At best a tap takes four steps: the first notes the target, the second finds it still and
    // presses, the third lifts the finger, the fourth sees that all was sent.
    if (phase_ == Phase::down) {
        const std::string over = obstacle(*target_);
        if (over.empty()) {
            input().touchEnded(kFinger, toScreen(targetAt_));
            phase_ = Phase::sent;
            return false;
        }
        // This comes before keepTrying, which may end the script: the finger must not stay down.
        input().touchCancelled(kFinger);
        phase_ = Phase::start;
        return keepTrying(command, kPatience, "it lies under a " + over);
    }
    if (director().isStopped()) return keepTrying(command, kPatience, "the game is in the background");

    const std::vector<StageItem> stage = readStage();
    const StageItem* found = find(stage, command.text);
    if (!found) return keepTrying(command, kPatience, "nothing shows it");
    const Rect& view = found->onView;
    // The middle of what shows, not of the box: where a box from 1100 to 1200 meets a screen that
    // ends at 1136, the touch goes to 1118, not to 1150.
    const Point at{view.x + view.width / 2, view.y + view.height / 2};
    // target_ is null at first, so the first sight never counts as still. After that each step
    // compares with the place noted in the one before.
    const bool still = target_ == found->node && (at - targetAt_).length() < kStill;
    target_ = found->node;
    targetAt_ = at;
    if (!still) return keepTrying(command, kPatience, "it keeps moving");
    input().touchBegan(kFinger, toScreen(at));
    phase_ = Phase::down;
    return false;
}

bool ScriptPlayer::touch(Point from, Point to, float seconds) {
    if (phase_ == Phase::start) {
        input().touchBegan(kFinger, toScreen(from));
        phase_ = Phase::down;
        // The seconds count from the touch, not from the start of the command.
        elapsed_ = 0;
        return false;
    }
    // The comparison comes first so that the 0 seconds of a tap are never divided by. A drag from
    // x 100 to 300 in 0.5 s has done half its way after 0.25 s and is at 200.
    const float part = elapsed_ + kTolerance >= seconds ? 1 : elapsed_ / seconds;
    const Point at = toScreen(from + (to - from) * part);
    if (from != to) input().touchMoved(kFinger, at);
    if (part < 1) return false;
    input().touchEnded(kFinger, at);
    phase_ = Phase::sent;
    return false;
}

bool ScriptPlayer::type(Command command) {
    if (input().hasKeyboard(nullptr)) return keepTrying(command, kPatience, "no text field is open");
    // The enter key comes by itself, never within a word.
    const std::string& text = command.text;
    for (size_t begin = 0; begin < text.size();) {
        // A text of ab, a newline and cd is typed in three pieces. With no newline left, find
        // gives npos, which min turns into the end of the text.
        const size_t end = text[begin] == '\n' ? begin + 1 : std::min(text.find('\n', begin), text.size());
        input().textTyped(text.substr(begin, end - begin));
        begin = end;
    }
    phase_ = Phase::sent;
    return false;
}

bool ScriptPlayer::back() {
    input().keyReleased(Key::back);
    phase_ = Phase::sent;
    return false;
}

bool ScriptPlayer::shot(Command command) {
    return writePng(picture_(), pathOf(command.text)) || fail(command, "the picture cannot be written");
}

bool ScriptPlayer::dump(Command command) {
    return writeFile(pathOf(command.text), describeStage(readStage())) || fail(command, "the file cannot be written");
}

bool ScriptPlayer::quit(Command command) {
    next_ = commands_.size();
    if (!command.numbers.empty()) exitCode_ = static_cast<int>(command.numbers[0]);
    return true;
}

// Answers false while there is time and also after the failure; the difference is that fail has
// moved next_ to the end. A patience of 0 fails at the first look.
bool ScriptPlayer::keepTrying(Command command, float patience, const std::string& reason) {
    return elapsed_ + kTolerance >= patience && fail(command, reason);
}

bool ScriptPlayer::fail(Command command, const std::string& reason) {
    const std::string path = pathOf("failed.png");
    failure_ = "line " + std::to_string(command.line) + ", " + command.source + ": " + reason +
               "; on the screen: " + textsOnScreen();
    if (writePng(picture_(), path)) failure_ += "; picture: " + path;
    exitCode_ = 1;
    next_ = commands_.size();
    return false;
}

std::string ScriptPlayer::pathOf(const std::string& file) const {
    // A relative path such as shots/a.png goes beneath the folder, an absolute one replaces it.
    const std::filesystem::path path = std::filesystem::path(folder_) / file;
    std::error_code ignored;  // the write that follows tells
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path(), ignored);
    return path.string();
}
