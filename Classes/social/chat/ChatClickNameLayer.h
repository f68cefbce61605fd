#pragma once
#include <string>

#include "Classes/framework/screens/KovBasePopupLayer.h"

// What can be done with somebody who has written a line: whisper to him, or hear no more of him.
class ChatClickNameLayer : public KovBasePopupLayer {
public:
    static ChatClickNameLayer* create(const std::string& name, engine::Point position);  // beside this on the screen
    bool init(const std::string& name, engine::Point position);

    void shouldClose() override;

private:
    using KovBasePopupLayer::init;

    void addChoice(const char* words, float y, void (ChatClickNameLayer::*chosen)());
    void onPrivateChat();
    void onBlackList();

    std::string sName;
};
