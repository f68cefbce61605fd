#pragma once
#include <string>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// One step of the tutorial: a button that is to be pressed, and what is said beside it. Its id is group x 1000 +
// number; the next id is the next step.
class KovGuideStepData {
public:
    KovGuideStepData() = default;
    explicit KovGuideStepData(const TableRow& row);

    KOV_PROPERTY(int, nId)
    KOV_PROPERTY(int, nStepId)
    KOV_PROPERTY(int, nSubStepId)
    KOV_PROPERTY(int, nShowType)  // 1 writes the text into a small box, else somebody says it
    KOV_PROPERTY(bool, bGuideByClient)
    KOV_PROPERTY(int, nShareSizeType, 1)  // 1: the server closes this step alone, else its whole group
    KOV_PROPERTY(bool, bDelayActive)      // opens only once the main view is back
    KOV_PROPERTY(std::string, sGuideText)
    KOV_PROPERTY(bool, bIsKeyPoint)
    KOV_PROPERTY(bool, bIsForce)             // nothing else can be touched
    KOV_PROPERTY(engine::Point, tOffsetPos)  // of what is said, in points
    KOV_PROPERTY(bool, bDescFlipX)
    KOV_PROPERTY(int, nSoundId)        // 0 is none
    KOV_PROPERTY(bool, bIsSoundDelay)  // plays only once the loading screen has gone

    bool hasText() const { return !sGuideText.empty() && sGuideText != "0"; }
};
