#pragma once
#include <vector>

#include "Classes/social/guild/GuildParts.h"
#include "Classes/social/guild/KovGuildManager.h"

class Grid;
class KovGuildIcon;

// Composes an emblem, layer by layer. Whoever has opened it learns of the choice by "MSG_Guild_GuildIconConfirm", whose
// object is the emblem's text. Only its buttons close it, so that no slip loses what has been composed.
class KovGuildIconLayer : public GuildPopup {
public:
    static KovGuildIconLayer* create(const std::string& iconInfo);
    static void open(const std::string& iconInfo);  // with the sound of a button
    bool init(const std::string& iconInfo);

private:
    void addPreview();
    void addTabs();
    void addMaterials();
    KovMovableSprite* createMaterial();
    void fillMaterial(KovMovableSprite& material, int index) const;

    void onIconModifyClick(KovGuildModifyType layer);
    void onMaterialClick(int number);
    void onConfirmBtnClick();

    int& chosen() { return numbers_[static_cast<size_t>(current_)]; }
    std::string iconInfo() const;

    HeldSheets sheets_{"i18n/Image/Guild/Guild.plist"};
    std::vector<int> numbers_;  // by layer
    KovGuildModifyType current_ = KovGuildModifyType::background;
    KovGuildIcon* preview_ = nullptr;
    std::vector<KovMovableSprite*> tabs_;
    Grid* materials_ = nullptr;
};
