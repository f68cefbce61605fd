#pragma once
#include "engine/base/Geometry.h"

// Names that figures, pictures and tables share with the code.

// Animations of a skeleton, by number.
inline constexpr const char* kSkeletonAnimations[] = {"nskill_s", "nskill_l", "sskill_s", "sskill_l", "celebrate",
                                                      "walk",     "relax",    "call",     "dskill"};

// The colour of a quality in picture names such as "Public_V2_Icon_%s_di.png".
inline constexpr const char* kQualityColors[] = {"Bai",   "Bai",  "Lv",   "Lv",   "Lan",   "Lan",   "Lan",
                                                 "Zi",    "Zi",   "Zi",   "Zi",   "Cheng", "Cheng", "Cheng",
                                                 "Cheng", "Hong", "Hong", "Hong", "Hong"};
// The place of a quality within its colour.
inline constexpr int kQualitySteps[] = {1, 1, 1, 2, 1, 2, 3, 1, 2, 3, 4, 1, 2, 3, 4, 1, 2, 3, 4};

// The letters and outlines of the screens.
inline constexpr engine::Color kPaleBlue{169, 223, 234}, kBrightBlue{76, 216, 246}, kCream{255, 234, 172},
    kOrange{247, 125, 58}, kDarkBrown{73, 25, 15}, kNightBlue{15, 24, 55}, kGainGreen{83, 245, 83},
    kAmber{248, 181, 81}, kDimBlue{102, 153, 166}, kIceBlue{201, 254, 255}, kCyan{75, 225, 247};
