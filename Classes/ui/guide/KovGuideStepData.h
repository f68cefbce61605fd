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

    KOV_READONLY(int, nId)
    KOV_READONLY(int, nStepId)
    KOV_READONLY(int, nSubStepId)
    KOV_READONLY(int, nShowType)          // 1 writes the text into a small box, else somebody says it
    KOV_READONLY(bool, bGuideByClient)    // nothing goes by it
    KOV_READONLY(int, nShareSizeType, 1)  // 1: the server closes this step alone, else its whole group
    KOV_READONLY(bool, bDelayActive)      // opens only once the main view is back
    KOV_READONLY(std::string, sGuideText)
    KOV_READONLY(bool, bIsKeyPoint)  // an interrupted lesson begins again here
    KOV_READONLY(bool, bIsForce)     // nothing else can be touched
    // Of what is said, in points. All of it stays on the screen, so that y -1000 is the foot of any.
    KOV_READONLY(engine::Point, tOffsetPos)
    KOV_READONLY(bool, bDescFlipX)
    KOV_READONLY(int, nSoundId)        // 0 is none
    KOV_READONLY(bool, bIsSoundDelay)  // plays only once the loading screen has gone

    bool hasText() const { return !sGuideText.empty() && sGuideText != "0"; }
};
