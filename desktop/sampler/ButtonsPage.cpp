/*
 * Fills a sampler page with three panels: coloured buttons that count their presses, a text field
 * whose words a speech bubble answers, and buttons that play sounds. The callbacks hold what state
 * there is, such as a count or the handle of the running music, so the page needs no class of its
 * own.
 */
#include <string>

#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/audio/Audio.h"

using namespace engine;

namespace sampler {

constexpr Rect kButtons{0, 318, 1056, 150}, kTalk{0, 0, 522, 306}, kSounds{534, 0, 522, 306};
constexpr const char* kColours[][2] = {
    {"Huang", "GOLD"}, {"Lan", "BLUE"}, {"Hong", "RED"}, {"Lv", "GREEN"}, {"Cheng", "ORANGE"}};
// Five coloured buttons and the disabled one stand at 98, 270, 442, 614, 786 and 958.
constexpr float kFirstButton = 98, kButtonStep = 172, kButtonY = 56;
constexpr Point kTellAt{1036, 124};

constexpr const char* kInputPicture = "Image/Public/BG/Public_V2_ShuRuKuangDikuang.png";
constexpr Size kInput{250, 50};
constexpr Point kInputAt{30, 24}, kAvatarAt{420, 12}, kBubbleAt{156, 172};
constexpr float kAvatarScale = 0.88f, kBubbleScale = 0.82f;

constexpr const char* kEffects[][2] = {{"COINS", "coins"},    {"LEVEL UP", "levelup"}, {"REWARD", "reward"},
                                       {"SHOT", "rifle"},     {"ROCKET", "rocket"},    {"BLAST", "explosion"},
                                       {"DOOR", "door_open"}, {"DICE", "dice"}};
constexpr Point kFirstSound{98, 214};
constexpr float kSoundStepX = 163, kSoundStepY = 78;

static void buttons(Node* page) {
    Node* part = panel(page, kButtons, "BUTTONS");
    Label* tell = placeLabel(part, "Press one", {20, kPale}, {kTellAt, {1, 0.5f}});
    float x = kFirstButton;
    for (const auto& [colour, name] : kColours) {
        // `name = name` makes a copy, as a lambda in C++17 can't capture a structured binding
        // directly. `times` lives in the callback, so each button counts for itself, and `mutable`
        // lets it grow.
        button(part, colour, name, {x, kButtonY}, [tell, name = name, times = 0]() mutable {
            ++times;
            audio().play("Sound/click.wav");
            tell->setText(std::string(name) + " was pressed " + std::to_string(times) +
                          (times == 1 ? " time" : " times"));
        });
        x += kButtonStep;
    }
    // `x` has been moved on by the loop, so this button takes the place after the last colour.
    button(part, "Huang", "NOT NOW", {x, kButtonY}, [] {})->setEnabled(false);
}

static void talk(Node* page) {
    Node* part = panel(page, kTalk, "TEXT FIELD");
    placePicture(part, "Image/Public/Public_GuideAvatarNew.png", {kAvatarAt, {0.5f, 0}})->setScale(kAvatarScale);
    Sprite* bubble = placePicture(part, "Public_V2_Guid_DuiHuaKuang.png", {kBubbleAt});
    bubble->setScale(kBubbleScale);
    // The label is a child of the bubble and shrinks with it: size 28 shows as about 23 at a scale
    // of 0.82.
    Lettering lettering{28, {73, 25, 15}};
    lettering.box = {230, 0};
    lettering.align = HAlign::center;
    Label* words = placeLabel(bubble, "Hello! Who goes there?", lettering, {{140, 98}});

    auto* field = KovSNTextFieldTTFLayer::create(kInputPicture, kGameFont, scaled(24), scaled(kInput));
    field->getpDefultFont()->setText("Your name");
    auto* name = field->getpTTFCursor();
    // Greets only when the field closes with something in it; opening it, or closing it empty,
    // leaves the bubble's words alone.
    name->setpCallFuncND(words, [words, name](bool isOpen) {
        if (!isOpen && !name->getString().empty()) words->setText("Welcome, " + name->getString() + "!");
    });
    place(part, field, {kInputAt, {0, 0}});
}

static void sounds(Node* page) {
    Node* part = panel(page, kSounds, "SOUNDS");
    int place = 0;
    // Hands out the places of a grid of three columns, row by row downwards. Place 4 is column 1,
    // row 1, at (98 + 163, 214 - 78) = (261, 136). It holds `place` by reference, so it must not
    // outlive this function.
    const auto next = [&place] {
        const Point at = kFirstSound + Point{kSoundStepX * static_cast<float>(place % 3),
                                             -kSoundStepY * static_cast<float>(place / 3)};
        ++place;
        return at;
    };
    for (const auto& [name, file] : kEffects) {
        // The path is built once and kept in the callback as a string of its own.
        button(part, "Lan", name, next(), [path = std::string("Sound/") + file + ".wav"] { audio().play(path); });
    }
    // Takes the ninth place, after the eight effects. The callback remembers the handle of the
    // music, and kNone means that this button has none running.
    button(part, "Lv", "MUSIC", next(), [music = Audio::kNone]() mutable {
        if (music == Audio::kNone) {
            music = audio().play("Sound/city.wav", true, 0.6f);
        } else {
            // The exchange gives the old handle to stop() and leaves kNone behind, so that the
            // next press starts the music again.
            audio().stop(std::exchange(music, Audio::kNone));
        }
    });
}

void buttonsPage(Node* page) {
    buttons(page);
    talk(page);
    sounds(page);
}

}  // namespace sampler
