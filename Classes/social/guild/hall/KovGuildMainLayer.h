#pragma once
#include <optional>
#include <vector>

#include "Classes/framework/screens/KovBaseView.h"
#include "league.pb.h"

class Grid;

// The guild's hall: its name, emblem and figures, what the player may do there by his rank, and all its members.
class KovGuildMainLayer : public KovBaseView {
public:
    static KovGuildMainLayer* create();
    bool init();

    void willShow() override;

private:
    void addMembers();
    static void askAgain();

    void showGuild();
    void doRefresh(bool keepsPlace);
    void doRefreshManageBtn();

    static void onManagerBtnClick();
    static void onRankListBtnClick();
    static void onLogBtnClick();

    engine::Node* board_ = nullptr;
    engine::Node *guild_ = nullptr, *buttons_ = nullptr;  // rebuilt when they change
    std::optional<RuvEntity::LeagueMemberType> rank_;     // that the buttons are for
    std::vector<RuvEntity::M_LeagueMember> members_;
    Grid* table_ = nullptr;
};
