#pragma once
#include "Classes/social/guild/GuildParts.h"

// Gives the guild another name, for gold. It closes once the server has taken it.
class KovGuildModifyNameLayer : public GuildPopup {
public:
    static KovGuildModifyNameLayer* create();
    bool init();

private:
    void onConfirmBtnClick();

    KovSNTextFieldTTFLayer* name_ = nullptr;
};
