#pragma once
#include <vector>

#include "Classes/ui/icons/KovIcon.h"

class KovExchangeLayer;

// One link of a chain of recipes: an item with its materials and the button that makes it, or, for an item that can't
// be made, the places where it is found.
class KovExchangeSubLayer : public engine::Layer {
public:
    static constexpr engine::Size kSize{500, 560};  // design pixels

    // `parent` is the item whose recipe has led here, or null.
    static KovExchangeSubLayer* create(KovExchangeLayer& owner, const KovProp& item, const KovProp* parent);
    bool init(KovExchangeLayer& owner, const KovProp& item, const KovProp* parent);

private:
    struct Material {
        KovIcon* icon;
        engine::Label *owned, *needed;
    };

    void initForExchange();
    void addMaterial(engine::Node* box, const KovProp& material, int need, float x);
    void addPrice(int dollars);
    void onPropUpdate();
    void onMaterialButton(const KovProp& material);
    void onExchangeButton();
    void onExchangeSuccess();
    void pop();

    void initForGain(const KovProp* parent);
    void onReturnButton();

    KovExchangeLayer* owner_ = nullptr;
    const KovProp* item_ = nullptr;
    KovIcon* target_ = nullptr;
    engine::Node* make_ = nullptr;
    std::vector<Material> materials_;
};
