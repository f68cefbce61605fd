#pragma once
#include "Classes/framework/screens/KovBasePopupLayer.h"

// Where the player picks the form that the commander begins a battle in. Confirming posts
// "MSG_BATTLE_UpdateICStatus" with its template; nothing is saved here.
class KovInitCommanderSelLayer : public KovBasePopupLayer {
public:
    static KovInitCommanderSelLayer* create(int selectedTemplateId, bool isMale);
    bool init(int selectedTemplateId, bool isMale);

private:
    void onSelectedCellResult(int templateId);
    void onConfirmClick();

    int selected_ = 0;  // the template of the chosen card; 0 while none is
};
