// A page of 150 labels and 150 buttons, made and laid out anew in each frame, then at rest. Each figure is the
// milliseconds that a frame takes, on a line of its own. Argument: "anew" or "rest" for only that one.
#include <cstdio>
#include <cstdlib>
#include <string>

#include "benchmarks/Bench.h"
#include "engine/files/Files.h"
#include "engine/nodes/NineSlice.h"
#include "engine/text/Label.h"
#include "engine/widgets/Menu.h"

using namespace engine;

namespace {

constexpr int kPairs = 150;
constexpr float kGap = 4, kLine = 38;
constexpr Size kButton{48, 30};
constexpr const char* kFace = "Image/Public/BG/Public_V2_XinXiKuang01.png";

Label* makeLabel(const std::string& text, int outline) {
    TextStyle style;
    style.size = 16;
    style.outline = outline;
    return Label::create(text, style);
}

MenuItem* makeButton() {
    NineSlice* const face = NineSlice::create(kFace);
    face->setContentSize(kButton);
    MenuItem* const button = MenuItem::create(face, nullptr, nullptr, {});
    Label* const caption = makeLabel("Buy", 1);
    caption->setPosition(kButton.width / 2, kButton.height / 2);
    button->addChild(caption);
    return button;
}

// Flows like a text, so each place depends on all that was measured before it.
Node* makePage() {
    Menu* const page = Menu::create();
    Point pen{kGap, kHeight - kLine / 2};
    const auto flow = [&](Node* node) {
        const float width = node->contentSize().width;
        if (pen.x + width > kWidth) pen = {kGap, pen.y - kLine};
        node->setPosition(pen.x + width / 2, pen.y);
        page->addChild(node);
        pen.x += width + kGap;
    };
    for (int i = 1; i <= kPairs; ++i) {
        flow(makeLabel("Item " + std::to_string(i), 0));
        flow(makeButton());
    }
    return page;
}

}  // namespace

int main(int count, char** arguments) {
    const std::string only = count > 1 ? arguments[1] : "";
    if (count > 2 || (count == 2 && only != "anew" && only != "rest")) {
        std::fputs("usage: page [anew|rest]\n", stderr);
        return EXIT_FAILURE;
    }
    files().setSearchPaths({RESOURCES});
    Bench bench;
    director().run(makePage());
    if (only != "rest") std::printf("laid out anew\n%.3f\n", bench.measure([] { director().run(makePage()); }));
    if (only != "anew") std::printf("at rest\n%.3f\n", bench.measure([] {}));
}
