#pragma once
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/MapTarget.h"
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

// One field of a chapter or a dungeon before the fight: its enemies, its drops and what it costs. From here the player
// fights, arranges his formation, sweeps the field or buys more tries.
class KovBFDetailLayer : public KovBaseView {
public:
    // The result of a sweep tells how many of the wanted item the player has by then.
    static KovBFDetailLayer* create(KovBattleField& field, WantedItem wanted = {});
    bool init(KovBattleField& field, WantedItem wanted);

    void willShow() override;

private:
    void addTitle();
    void addEnemies();
    void addDrops();
    void addButtons();
    void onDataUpdate();
    void showStars();
    void showInfo();
    void addTries(engine::Node* box);
    void showSweepButtons();
    void onRestNewSprite();
    KovLayerIndex opener() const;

    // What the buttons do stands in KovBFDetailLayerButtons.cpp.
    enum class Way { fight, formation };
    void onBattleButton(Way way);
    void onSweepButton();
    void onSweepMultiButton();
    void payForSweep(SweepType type);
    void onSweepConfirm(SweepType type, int fights);
    void sweep(SweepType type, SweepCost cost);
    void onBuyButton();
    void onBuyConfirm();

    bool isElite() const;
    bool canSweep() const;
    std::string whyNotNow() const;  // the level or today's tries don't allow a fight; empty if they do
    int fightsOf(SweepType type) const;
    static int sweepItems();

    const HeldSheets sheets_{"i18n/Image/Dungeons/Dungeons.plist", "Image/Dungeons/Dungeons.plist"};
    KovBattleField* field_ = nullptr;
    WantedItem wanted_;
    engine::Node *panel_ = nullptr, *starLayer_ = nullptr, *infoBg_ = nullptr, *newBadge_ = nullptr;
    engine::Node *sweep_ = nullptr, *sweepMulti_ = nullptr, *formation_ = nullptr, *fight_ = nullptr;
};
