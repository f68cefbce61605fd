#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

class KeyboardLift;
class KovSNTextFieldTTFCursor;

// What the account screens are made of. Lengths are design pixels, and words are named by their ids.

// Where the rows of a form have their words and their fields.
struct FormColumns {
    float words, field, width;
};

struct FormField {
    const char *words, *placeholder;  // none for null
    float y;                          // of its middle
    float rise;                       // of the panel, while the keyboard covers its lower part
    int limit = -1;                   // characters
    bool isSecret = false;
};

inline constexpr int kLongestAccount = 20, kLongestPassword = 15;

// Fields lie above the buttons beside them, so that each tap elsewhere closes the keyboard.
KovSNTextFieldTTFCursor* placeField(engine::Node* panel, KeyboardLift& lift, const FormColumns& columns,
                                    const FormField& row);
void placeAccount(engine::Node* panel, const FormColumns& columns, const char* words, const std::string& account,
                  float y);  // one that can't be changed

void placeFinishButton(engine::Node* panel, const char* words, engine::Point at, KovMovableSprite::Handler clicked);
void placeCodeButton(engine::Node* panel, engine::Point at, KovMovableSprite::Handler clicked);
void placeLink(engine::Node* panel, const char* words, const Spot& spot, KovMovableSprite::Handler clicked);

KovMovableSprite::Handler posting(const char* notification);  // what most buttons do
void leaveAccountScreens();
void leaveAfterLogin(engine::Object* owner);  // at the next one that succeeds, while the owner lives
