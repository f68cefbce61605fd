#pragma once
#include <string>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// One line that somebody says before a wave or in the first battle.
class KovStoryData {
public:
    explicit KovStoryData(const TableRow& row)
        : nId(row.i("Id")),
          bIsSelf(row.b("IsSelf")),
          sTalkerIcon(row.s("TalkerIcon")),
          sTalkerName(row.s("TalkerName")),
          sTalkText(row.s("TalkText")),
          nSoundId(row.s("SoundId")) {}

    KOV_READONLY(int, nId)
    KOV_READONLY(bool, bIsSelf)             // the player's side speaks
    KOV_READONLY(std::string, sTalkerIcon)  // "0" is the player's commander
    KOV_READONLY(std::string, sTalkerName)
    KOV_READONLY(std::string, sTalkText)
    KOV_READONLY(std::string, nSoundId)  // one voice, or "male|female"
};
