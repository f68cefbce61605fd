#pragma once
#include <functional>
#include <map>
#include <string>

#include "Classes/framework/KovBasePopupLayer.h"
#include "Classes/ui/KovRichLayer.h"

// A popup that is all markup, in the middle of the game area:
//
//     openPanel(KovLayerIndex::reward, markup(kRewards, title), {{"okButton", [](Panel& panel) { panel.close(); }}});
class Panel : public KovBasePopupLayer {
public:
    using Handler = std::function<void(Panel& panel)>;
    using Handlers = std::map<std::string, Handler>;    // by the id of the button
    static constexpr const char* kOutside = "outside";  // the id of all that lies around the panel

    static Panel* create(KovLayerIndex index, const Markup& markup, Handlers handlers);
    bool init(KovLayerIndex index, const Markup& markup, Handlers handlers);

    // Markup that can't be built gives an empty one, and a tap stands for the first button.
    KovRichLayer& content() const { return *content_; }

    void shouldClose() override;
    void didTouched() override;

private:
    void handle(const std::string& id);

    engine::Ref<KovRichLayer> content_;
    Handlers handlers_;
};

Panel* openPanel(KovLayerIndex index, const Markup& markup, Panel::Handlers handlers,
                 KovAnimationType animation = KovAnimationType::grow);
