// A page of 100 markup elements, built and dropped with drawing off. Prints the milliseconds of the first build, which
// also opens the font and a picture, and the mean of those that follow.
#include <chrono>
#include <cstdio>

#include "Classes/ui/markup/KovRichLayer.h"
#include "engine/draw/FrameCache.h"
#include "engine/files/Files.h"

constexpr int kRows = 14;  // of seven elements
constexpr const char* kPage = R"(<Layer width="600"><Style name="text" size="22" color="169,223,234"/>%s</Layer>)";
constexpr const char* kRow = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_XinXiKuang01.png" width="600" height="110" padding="10">
        <KovIcon frameIcon="%d" propCount="12"/>
        <Label style="text" outlineSize="2" x="100" y="60">Supplies %d</Label>
        <Label style="text" multiline="true" width="280" x="100" y="0">Enough to keep a whole company on its feet.</Label>
        <Sprite tpsrc="Public_V2_Func_MeiYuan.png" scale="0.33" x="390" y="30"/>
        <KovMovableSprite id="%d" normaltp="Public_Btn_Huang_N.png" selecttp="Public_Btn_Huang_S.png" x="430" y="15">
            <Label style="text" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">Buy</Label>
        </KovMovableSprite>
    </Scale9Sprite>)";

static double measure(int times) {
    const auto start = std::chrono::steady_clock::now();
    for (int time = 0; time < times; ++time) {
        Markup rows;
        for (int row = 1; row <= kRows; ++row) rows += markup(kRow, row, row, row);
        KovRichLayer::createWithContent(markup(kPage, rows));
        engine::releaseFrameObjects();
    }
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count() / times;
}

int main() {
    engine::files().setSearchPaths({RESOURCES});
    engine::frames().addSheet("Image/Public/Public_Pre.plist");
    std::printf("the first time\n%.3f\n", measure(1));
    std::printf("again\n%.3f\n", measure(1000));
}
