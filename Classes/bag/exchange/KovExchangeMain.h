#pragma once
#include <optional>
#include <string>

#include "Classes/ui/widgets/KovMovableSprite.h"

class KovArms;
class KovEquip;
class KovProp;

// The piece that belongs into a slot of a soldier, with one button: it gets the piece or puts it on, by posting
// "MSG_PROP_Exchange_EquipButton", and once the piece is worn it closes the popup around it.
class KovExchangeMain : public engine::Layer {
public:
    static constexpr engine::Size kSize{445, 560};    // design pixels
    static constexpr engine::Point kAlone{568, 286};  // its middle in a popup, below the currencies

    enum class State { missing, tooEarly, ready, worn };

    // Null when no item stands for that piece.
    static KovExchangeMain* create(KovEquip& slot, KovArms& soldier, std::function<void()> closePopup);
    bool init(KovEquip& slot, KovArms& soldier, std::function<void()> closePopup);

    const KovProp& item() const { return *item_; }
    State state() const { return *state_; }
    KovMovableSprite& button() const { return *button_; }

    void putOn() const;  // while it is ready

private:
    KovArms* soldier() const;
    void onPropUpdate();
    void showButton(State state);
    void onEquipButton();
    void onCloseButton();

    std::string guid_;
    int slot_ = 0;
    const KovProp* item_ = nullptr;
    std::function<void()> closePopup_;
    std::optional<State> state_;

    engine::Label *count_ = nullptr, *tips_ = nullptr;
    KovMovableSprite* button_ = nullptr;
    engine::Node* shine_ = nullptr;
};
