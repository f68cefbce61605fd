#include "Classes/framework/screens/PopupHost.h"

// A popup's hook may open or close others, hence the copy.
static void tell(std::vector<engine::Ref<KovBasePopupLayer>> popups, void (Screen::*hook)()) {
    for (const auto& popup : popups) (popup.get()->*hook)();
}

void PopupHost::willShow() {
    Screen::willShow();
    tell(vPopupList, &Screen::willShow);
}

void PopupHost::willHide() {
    Screen::willHide();
    tell(vPopupList, &Screen::willHide);
}

void PopupHost::willLoad() { tell(vPopupList, &Screen::willLoad); }
void PopupHost::willUnload() { tell(vPopupList, &Screen::willUnload); }
