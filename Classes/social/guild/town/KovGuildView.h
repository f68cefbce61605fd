#pragma once
#include <vector>

#include "Classes/framework/screens/KovBaseView.h"

// The town that a member of a guild comes to first: three rows of scenery, which the player drags sideways and which
// move the slower the farther away they are, the buildings before them, and the guild's notice.
class KovGuildView : public KovBaseView {
public:
    static KovGuildView* create();
    bool init();

    void willShow() override;

private:
    struct RowLook;
    struct Row {
        engine::Node* layer;
        float way;  // how far it moves while the town goes from one end to the other
    };

    float addMainImage(engine::Node* parent, const RowLook& look);
    bool addBuilding();
    void unveil();
    void addNotice();
    void doRefreshNotice();

    void addTouches();
    void stop();
    void fling();
    void deaccelerateScrolling();
    float moveBy(float dx);

    std::vector<Row> rear_;              // the farthest first
    float way_ = 0;                      // of the front row, which moves with the view
    std::vector<engine::Node*> coming_;  // what is shown one after the other as the town opens
    engine::Layer* touches_ = nullptr;
    float speed_ = 0;  // the last step, which a fling goes on with

    engine::Node* board_ = nullptr;
    float noticeX_ = 0;  // behind the caption
};
