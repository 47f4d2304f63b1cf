// What runs for a limited time counts until its last minute, wherever the player is then and whenever they come back.
#include <gtest/gtest.h>

#include <iostream>

#include "app/level/absences.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/RaceSaveData.h"
#include "events/battlepass/pass_player.h"
#include "events/api/BattlePassMessages.h"
#include "level/api/PickupMessages.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"

namespace {
// Each worker stands among sweets, one of which takes him about a quarter of an hour.
constexpr std::string_view map = R"("Map": ["#EEEEE#", "#EEEEE#", "ooooooo", "o.o.o.o", "oooFooo", "o.o.o.o", "ooooooo",
    "o.o.o.o", "oFooooo", "o.o.o.o", "ooooooo"])";
constexpr const char* layout = R"({{"type": "LevelLayout", "MiniGameSettings": "minigames/boards/Board1", {}, {},
    "Legend": {{"#": {{"Barrier": {{}}}}, "o": {{"Obstacle": {}}}, "F": {{"Obstacle": {}}},
        "E": {{"Gate": {{"Size": {{"x": 5, "z": 2}}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}}}}}})";

Player digger(Player player) {
    const auto sweet = [](const char* reward) {
        return format(R"({{"ObstacleRewardType": "{}", "LevelIndex": 12}})", reward);
    };
    player.content = pointsAtEachThreshold;
    player.content["levels/main/Level13.json"] =
        format(layout, R"("CoOpetitionRaceSettings": "cooprace/RaceOfLevel13")", map, sweet("Random"), sweet("Random"));
    player.content["levels/events/carousel/Carousel1.json"] =
        format(layout, R"("BonusScrollDistance": 2)", map, sweet("Trophy"), sweet("Flag"));
    return player;
}

void bringCrew(Driver& game) {
    auto& workers = game.service<WorkerFactory>();
    const double sweet = game.service<ObstacleFactory>().TryGetAtPosition({0, 0})->MaxHealth;
    int strength = 0;
    while (workers.GetWorkerDirectDPSAtLevel(strength) * 13 * 60 < sweet) ++strength;
    for (const int z : {1, 3, 5, 7}) {
        for (const int x : {1, 3, 5}) workers.CreateNewWorkerInstance(strength, RewardBoxTypes::None, {x, z}, -1, true);
    }
}

using Earned = std::map<std::string, double>;
constexpr TimeSpan Rest = TimeSpan::FromMinutes(30);

struct Ending {
    const char* name;
    void (*begin)(Driver& game);  // the player is in the level, and a crew digs; this ends half an hour later
    Earned (*earned)(Driver& game);
};
const Ending endings[] = {
    {"season",
     [](Driver& game) {
         passOf(game).SaveData().BattlePassScheduleStartTimeStamp = 0;  // the calendar would let it go on
         passOf(game).SaveData().BattlePassEndDateTimestamp = (game.now() + Rest).Ticks();
     },
     [](Driver& game) {
         return Earned{{"points", std::max(passOf(game).SaveData().PointsKept, game.wallet(CurrencyTypes::BattlePassPoints))}, {"kept", passOf(game).SaveData().PointsKept}};
     }},
    {"race",
     [](Driver& game) {
         savedCoopRace(game).RaceStartedDate = savedCoopRace(game).RaceStartedDate - (coopRaceOf(game).EndEventDate() - game.now() - Rest);
         game.restart();
     },
     [](Driver& game) { return Earned{{"points", coopRaceOf(game).PlayerPoints()}}; }},
    {"blossom",
     [](Driver& game) {
         for (const GridVector place : {GridVector{1, 2}, {3, 8}})
             game.service<DerizurodoruService>().TrySpawnBlossom({place, Rest, {}});
     },
     [](Driver& game) {
         Earned e;
         for (const GridVector place : {GridVector{1, 2}, {3, 8}})
             e[place.ToString()] = game.service<DerizurodoruService>().IsClaimable(place);
         return e;
     }},
};
}  // namespace

TEST(LongEndings, Home) {
    for (const Ending& ending : endings) {
        for (const Absence& absence : {Absence{"watched", watch}, Absences[0], Absences[1], Absences[2], Absences[3]}) {
            for (const double hours : {31.0 / 60, 8.5, 720.0}) {
                if (absence.pass == watch && hours > 10) continue;
                Driver game(digger({.level = 13}));
                game.backToLevel();
                bringCrew(game);
                ending.begin(game);
                game.wait(1);
                publish(SaveGameEvent{.ForceSave = true});
                game.wait(1);
                if (ending.name == std::string("season")) {
                    game.hear<BattlePassSeasonOverEvent>([&](const auto&) { std::cout << "over " << game.wallet(CurrencyTypes::BattlePassPoints) << std::endl; });
                    game.hear<SpawnLevelCurrencyEvent>([&](const auto& e) { std::cout << e.Amount << ","; });
                }
                absence.pass(game, TimeSpan::FromHours(hours));
                for (int i = 0; i < 4; ++i) game.backToLevel(), game.wait(2);
                std::cout << ending.name << " " << absence.name << " " << hours << ": ";
                for (const auto& [what, amount] : ending.earned(game)) std::cout << what << " " << amount << " ";
                std::cout << game.service<ObstacleFactory>().DestroyedIds().size() << std::endl;
            }
        }
    }
}
