#pragma once

// What the buttons of the main scene open, by the ids of the table Main_BuildingPosition.
enum class KovMainButtonId : int {
    // In the menu that folds out.
    commander = 107051,
    soldiers,
    scienceSkills,
    mainTasks,
    bag,
    guild,
    ranking,

    // In the city.
    challenge,
    chapters,
    activities,
    takeCard,
    shop,
    mail,
    dailyTasks,
    signIn,
    firstRecharge,
    recharge,

    // On the challenge screen.
    supplyDungeon,
    pvpTower,
    trainingDungeon,
    arena,
    mining,

    chat,
    none,
};
