#pragma once
#include <string>

#include "engine/nodes/Layer.h"
#include "engine/nodes/ProgressNode.h"
#include "engine/text/Label.h"

// What the player looks at while an update comes, over the whole screen: a bar with its figures, and a commander who
// passes the time on her phone.
class UpdatePicture : public engine::ColorLayer {
public:
    static UpdatePicture* create();
    bool init();

    void setTitle(const std::string& words) { pTitleLabel->setText(words); }
    void setStatus(const std::string& words) { pProgressLabel->setText(words); }  // in place of the figures
    void setProgress(double downloaded, double total);                            // bytes

private:
    void placeBar(engine::Node* area);
    void placeDecorations(engine::Node* area);
    void letFingerRest();
    void moveFinger();

    engine::ProgressNode* pLoadingProgress = nullptr;
    engine::Sprite *pShareDian = nullptr, *pMessageSpr = nullptr, *pFingerSpr = nullptr;
    engine::Label *pTitleLabel = nullptr, *pProgressLabel = nullptr;
    int fingerMoves_ = 0;  // down or up, until it rests again
};
