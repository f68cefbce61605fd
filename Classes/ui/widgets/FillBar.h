#pragma once
#include <string>

#include "Classes/ui/Place.h"

// A groove that fills from the left, with words on it.
class FillBar : public engine::Node {
public:
    struct Look {
        const char *ground, *filling;  // the filling lies in the middle of the ground
        const char* whenFull;          // shown in its place once there is nothing more to gather
    };
    static constexpr const char *kGreen = "Image/Public/Public_V2_ProBar_01_LvTiao.png",
                                *kYellow = "Image/Public/Public_V2_ProBar_01_HuangTiao.png";
    static constexpr Look kWide{"Public_V2_ProBar_01_Di.png", kGreen, kYellow},
        kSlim{"Public_V2_ProBar_03_Di.png", kGreen, kYellow};

    static FillBar* create(const Look& look);
    bool init(const Look& look);

    void show(int value, int maximum, const std::string& words);  // empty for a maximum of 0
    void showCount(int value, int maximum);                       // as "3/10"
    void showEnough(const std::string& words);                    // the full bar, as an invitation
    void showFull(const std::string& words);

    engine::Sprite& filling() const { return *filling_; }

private:
    void fill();
    void showWords(const engine::Label* in, const std::string& words);

    engine::Sprite *filling_ = nullptr, *full_ = nullptr;
    engine::Label *words_ = nullptr, *enoughWords_ = nullptr, *fullWords_ = nullptr;
};
