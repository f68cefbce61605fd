#include "Classes/login/accounts/KovFindAccountLayer.h"

#include "Classes/framework/text/Text.h"
#include "Classes/ui/Place.h"

using namespace engine;

constexpr Size kBox{660, 276};
constexpr Spot kBoxAt{{380, 182}};
constexpr Point kFirstLine{330, 230};
constexpr float kStep = 46;
constexpr Lettering kWords{26, {177, 230, 236}};

KovFindAccountLayer* KovFindAccountLayer::create() { return make<KovFindAccountLayer>(); }

bool KovFindAccountLayer::init() {
    initPopup("LOGIN_AC_FIND_ACCOUNT");
    Node* const box = placeNineSlice(pBG, "Image/Public/BG/Public_YuanJiaoHeiBanTou.png", kBox, kBoxAt);
    Point at = kFirstLine;
    for (const char* line : {"LOGIN_FAC_1", "LOGIN_FAC_2", "LOGIN_FAC_3", "LOGIN_FAC_4", "LOGIN_FAC_5"}) {
        placeLabel(box, text(line), kWords, {at});
        at.y -= kStep;
    }
    return true;
}
