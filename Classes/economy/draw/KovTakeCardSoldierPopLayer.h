#pragma once
#include <string>
#include <vector>

#include "Classes/framework/screens/KovBasePopupLayer.h"
#include "engine/actions/Action.h"
#include "engine/nodes/Sprite.h"

class SolrBaseSoldier;

// The ceremony for a new soldier: light breaks through a pair of doors, and they open on him. A tap skips to the end.
// Whoever opened it goes on at "MSG_TCard_OnSoldierCardFinish".
class KovTakeCardSoldierPopLayer : public KovBasePopupLayer {
public:
    static void show(int soldierTemplateId);  // a soldier that the tables lack counts as seen
    bool init(const SolrBaseSoldier& soldier);

    void didTouched() override { quickFinish(); }

private:
    using KovBasePopupLayer::init;
    using Step = void (KovTakeCardSoldierPopLayer::*)();

    void addStage(const SolrBaseSoldier& soldier);
    void addSoldier(const SolrBaseSoldier& soldier);
    void addDoors();
    void showHall(bool isShown);
    engine::ActionRef after(float seconds, Step step);

    // In the order in which they happen.
    void addMenLight();
    void removeMenLight();
    void shineLightBeforeDoorOpen();
    void addLight_1();
    void addLight_2();
    void addLight_3();
    void addLight_4();
    void addLight_5();
    void removeLight();
    void whiteSceen();
    void openDoor();
    void addOkBtn();
    void onClose();

    void addRay(const char* picture, float degrees);
    void doubleRays(float degreesFurther);
    void quickFinish();

    struct Ray {
        engine::Sprite* sprite;
        const char* picture;
    };

    bool bFinished = false;  // name and button are there
    int nSoundId = -1;
    std::string sSoldierName;
    engine::Node *pHall = nullptr, *pSoldier = nullptr;  // behind the doors
    engine::Node *pDoorStage = nullptr, *pWindow = nullptr, *pLeftDoor = nullptr, *pRightDoor = nullptr;
    float fLeftDoorOpenX = 0, fRightDoorOpenX = 0;
    engine::Node *pDoorLight = nullptr, *pWhite = nullptr;  // while they show
    std::vector<Ray> vRays;
};
