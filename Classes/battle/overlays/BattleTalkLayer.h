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

    // Answers what the words are put on: the part of the strip on the speaker's side that is as wide as the game area.
    engine::Node* openStrip(KovLayerIndex index, const Speaker& speaker);
    virtual void askForNext() const = 0;  // after it has closed

private:
    void addSpeaker(const Speaker& speaker);

    bool bMoving = true;
};
