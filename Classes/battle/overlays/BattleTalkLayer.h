#pragma once
#include <string>

#include "Classes/framework/screens/KovBasePopupLayer.h"

// What stories and the tech tutorial are told on: a strip along the bottom of the screen, with the speaker's name and
// a portrait that slides in from his side. Once he has arrived a tap anywhere closes it.
class BattleTalkLayer : public KovBasePopupLayer {
public:
    void didTouched() override;

protected:
    struct Speaker {
        std::string portrait, name;
        bool isOwn;
    };
    static Speaker commander();  // the player's

    static constexpr int kWordsZ = 3;
    static constexpr float kWordsX = 116, kWordsSize = 30;
    static constexpr engine::Color kWordsColor{169, 223, 235};

    void openStrip(KovLayerIndex index, const Speaker& speaker);  // as wide as the screen, for words on `pUILayer`
    virtual void askForNext() const = 0;                          // after it has closed

private:
    void addSpeaker(const Speaker& speaker);

    bool bMoving = true;
};
