#pragma once
#include <functional>
#include <map>
#include <string>

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovBasePopupLayer.h"
#include "Classes/ui/markup/KovRichLayer.h"

// A popup that is all markup, in the middle of the game area; one that would not fit there is made smaller.
//
//     openPanel(KovLayerIndex::reward, markup(kRewards, title, centredButton("okButton", kGoldButton,
//     text("CONFIRM"))),
//               {{"okButton", Panel::closing(UiSound::ok, collect)}, {Panel::kOutside, Panel::closing()}});
class Panel : public KovBasePopupLayer {
public:
    using Handler = std::function<void(Panel& panel)>;
    using Handlers = std::map<std::string, Handler>;    // by the id of the button
    static constexpr const char* kOutside = "outside";  // the id of all that lies around the panel

    // The handler of most buttons. `then` runs once the panel has begun to close, so it may open the next one.
    static Handler closing(UiSound sound, std::function<void()> then = {},
                           KovAnimationType animation = KovAnimationType::shrink);
    static Handler closing(KovAnimationType animation = KovAnimationType::shrink);  // without a sound

    // Markup that can't be built gives a single button. It stands for the way out: "cancelButton", "closeButton", the
    // outside or the only handler there is.
    static Panel* create(KovLayerIndex index, const Markup& markup, Handlers handlers);
    bool init(KovLayerIndex index, const Markup& markup, Handlers handlers);

    KovRichLayer& content() const { return *content_; }
    void raise(float designPixels);  // above the middle, as far as there is room
    // Makes a button a place of the tutorial, as soon as the panel that was just opened has come to rest.
    void setGuideMenu(const std::string& id, int menuId);

    void shouldClose() override;

private:
    void wire(const std::string& id);
    void handle(const std::string& id);

    engine::Ref<KovRichLayer> content_;
    Handlers handlers_;
};

Panel* openPanel(KovLayerIndex index, const Markup& markup, Panel::Handlers handlers,
                 KovAnimationType animation = KovAnimationType::grow);
