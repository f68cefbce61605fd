// A long evening on all screens and in all kinds of battle, each part of it three times over. After its first round
// nothing may have grown any more; the last line says so, or what has.
#include <malloc.h>

#include <cstdio>
#include <cstdlib>
#include <functional>
#include <stdexcept>

#include "Classes/Network/Request.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/overlays/BattleTalkLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "benchmarks/Battles.h"
#include "benchmarks/ScreenRows.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Texture.h"
#include "msgcode.pb.h"

using namespace engine;

namespace {

constexpr int kRounds = 3;

bool isIn(KovLayerIndex scene) { return scenes().getCurrentSceneIndex() == scene; }

void await(PracticeGame& game, const std::function<bool()>& isSo) {
    constexpr int kPatience = 1000;
    for (int n = 0; !isSo(); ++n) {
        if (n == kPatience) throw std::runtime_error("it takes too long");
        game.hurry("wait 0.5");
    }
}

// --- coming and going ---

void logOut(PracticeGame& game) {
    // Who creates a commander plays under the second account.
    const std::string way = isIn(KovLayerIndex::commanderScene) ? "Switch" : "Log out";
    game.hurry("key back \n tap \"" + way + "\" \n wait 0.5 \n " + kAtLogin);
}

void returnToCity(PracticeGame& game) {
    while (scenes().getCurrentPopupLayer()) scenes().popPopupLayer();
    scenes().popToView(KovLayerIndex::mainView);
    if (features().isMainMenuOpen()) game.hurry("tap \"Menu_Close_N.png\"");
}

void loseLine(PracticeGame& game) {
    bool isBack = false;
    const Ref<Node> listener(Node::create());
    observe(listener, RuvEntity::CRT_STC_SendInfoFinish, [&] { isBack = true; });
    game.session().connection.close();
    await(game, [&] { return isBack; });
    game.hurry("wait 10");  // a line that breaks again and again would be given up
}

// The same city, and she has everything again.
void recover(PracticeGame& game) {
    returnToCity(game);
    game.startOver();
    loseLine(game);
    returnToCity(game);  // from what that has brought
}

// --- what she does ---

void fight(PracticeGame& game, const BattleKind& kind) {
    battle().setbIsAutoBattle(true);
    kind.start(game);
    await(game, [] { return isIn(KovLayerIndex::battleScene); });
    if (kind.from == From::launch) {
        for (const char* cast : {"air strike!\" 60 \n tap \"Skill_AirStrike.png\"",
                                 "shock grenade!\" 60 \n tap \"Skill_ShockGrenade.png\"",
                                 "repair crew!\" 60 \n tap \"Skill_RepairCrew.png\"",
                                 "rail gun!\" 60 \n tap \"Skill_RailGun.png\"", "Medic\" 60 \n tap \"OK\"",
                                 "Gunner\" \n tap \"OK\""})
            game.hurry(std::string("until \"") + cast);
    }
    await(game, [] { return showsResult() || !isIn(KovLayerIndex::battleScene); });
    if (showsResult()) game.hurry(kLeaveResult);
    await(game, [] { return isIn(KovLayerIndex::mainScene); });
}

void visit(PracticeGame& game, const ScreenRow& row) {
    approach(game, row);
    game.hurry(row.open);
}

void name(const std::string& place, const std::function<void()>& go) try {
    go();
} catch (const std::runtime_error& error) {
    throw std::runtime_error(place + ": " + error.what());
}

// On one login, though the line breaks before each screen and battle.
void stay(PracticeGame& game) {
    if (!isIn(KovLayerIndex::mainScene)) game.hurryIntoCity();
    for (const ScreenRow& row : kScreens) {
        if (row.from == From::city) name(row.name, [&] { recover(game), visit(game, row); });
    }
    for (const BattleKind& kind : kBattles) {
        if (kind.from == From::city) name(kind.name, [&] { recover(game), fight(game, kind); });
    }
    recover(game);
}

// All the rest, each from a login of its own.
void comeAndGo(PracticeGame& game) {
    const auto startOver = [&game] { logOut(game), game.startOver(); };
    for (const ScreenRow& row : kScreens) {
        if (row.from != From::city) name(row.name, [&] { startOver(), begin(game, row.from), visit(game, row); });
    }
    for (const BattleKind& kind : kBattles) {
        if (kind.from != From::city) name(kind.name, [&] { startOver(), fight(game, kind); });
    }
    startOver();
    game.hurryIntoCity();
}

// --- what is left of it ---

struct Number {
    const char* name;
    double value;
};

std::vector<Number> takeStock() {
    textures().dropUnused();
    const auto observers = static_cast<double>(notifications().count());
    malloc_trim(0);
    return {{"objects", static_cast<double>(Object::livingObjects())},
            {"observers", observers},
            {"timers", static_cast<double>(scheduler().count())},
            {"sheets", static_cast<double>(frames().users())},
            {"MB of pictures", static_cast<double>(textures().pixels()) * 4 / 1e6},
            {"MB of memory", residentMegabytes()}};
}

bool play(PracticeGame& game, const char* title, void (*part)(PracticeGame& game)) {
    std::vector<Number> first;
    bool grows = false;
    for (int round = 1; round <= kRounds; ++round) {
        part(game);
        const std::vector<Number> stock = takeStock();
        std::printf("%s, round %d: %d frames", title, round, game.frames());
        for (const Number& number : stock) std::printf(", %g %s", number.value, number.name);
        std::printf("\n");
        std::fflush(stdout);
        if (first.empty()) first = stock;
        for (size_t i = 0; i < stock.size(); ++i) {
            if (stock[i].value <= first[i].value) continue;
            std::printf("    %g more %s than after the first round\n", stock[i].value - first[i].value, stock[i].name);
            grows = true;
        }
    }
    return grows;
}

void tapTalk() {
    if (auto* const talk = dynamic_cast<BattleTalkLayer*>(scenes().getCurrentPopupLayer())) talk->didTouched();
}

}  // namespace

int main(int count, char**) try {
    wallClock().set(wallClock().now());
    PracticeGame game(count > 1 ? Drawing::off : Drawing::intoMemory);
    scheduler().every(&scenes(), "talk", 0.5f, [](float) { tapTalk(); });
    bool grows = play(game, "on one login", stay);
    grows = play(game, "with many logins", comeAndGo) || grows;
    std::puts(grows ? "Something grows." : "Nothing grows.");
    return grows ? EXIT_FAILURE : EXIT_SUCCESS;
} catch (const std::runtime_error& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return EXIT_FAILURE;
}
