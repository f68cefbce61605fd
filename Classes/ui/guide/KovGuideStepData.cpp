/*
 * Reads one step of the tutorial from its table row, splitting two columns of numbers into several
 * fields.
 */
#include "Classes/ui/guide/KovGuideStepData.h"

#include "Classes/ui/Place.h"

KovGuideStepData::KovGuideStepData(const TableRow& row)
    : nId(row.i("ID")),
      nStepId(row.i("StepId")),
      nSubStepId(row.i("SubStepId")),
      nShowType(row.i("ShowType")),
      bGuideByClient(row.b("GuideByClient")),
      sGuideText(row.s("GuideText")),
      bIsKeyPoint(row.b("IsKeyPoint")),
      bIsForce(row.b("IsForce")),
      nSoundId(row.i("SoundId")),
      bIsSoundDelay(row.b("IsSoundDelay")) {
    std::vector<int> share = row.numbers("ShareSizeType"), place = row.numbers("PosArg");
    // Missing numbers become 0, so the indexes below always exist: a lone 1 gives nShareSizeType 1
    // and bDelayActive false, and an empty column gives 0 and false.
    share.resize(2);
    place.resize(3);
    nShareSizeType = share[0];
    bDelayActive = share[1] != 0;
    tOffsetPos = scaled(engine::Point{static_cast<float>(place[0]), static_cast<float>(place[1])});
    bDescFlipX = place[2] != 0;
}
