#include "player/campaign.h"

#include <algorithm>
#include <cmath>

#include "level/api/LevelLayoutSet.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"

std::string LevelPace::text() const {
    std::string line = format("Level {:2}: {:5.1f} min, {:3} hired, {:5} deeds, longest early wait {:2.0f} s, gates at",
                              level, seconds() / 60, hired, deeds, longestEarlyWait);
    for (const double gate : gates) line += format(" {:.1f}", gate / 60);
    return line;
}

int levelsOfCampaign() { return Asset<LevelLayoutSet>("levels/MainLevels")->TotalLevels(); }

double targetMinutes(int level) {
    constexpr double first[] = {4, 8, 15, 25, 35, 45, 60, 75};
    return level <= 8 ? first[level - 1] : first[7] * std::pow(1.1, level - 8);
}

bool standsBeforeTheLastGate(Driver& game) {
    if (game.level() != levelsOfCampaign()) return false;
    const GateInstance* gate = game.service<GateFactory>().NextGate();
    return gate && game.service<GateController>().WhatIsMissing(gate->IdPos()).What == GateNeed::NextLevel;
}

// A few failed actions do no harm. But if the list gets this long, the player keeps repeating one that never succeeds.
static bool isStuck(const GreedyPlayer& player) { return player.inVain.size() > 20'000; }

LevelPace playLevel(Driver& game) {
    constexpr double firstMinutes = 180, longestLevel = 30 * 3600;
    GreedyPlayer player(game);
    player.playsMiniGames = true;
    LevelPace pace{.level = game.level()};
    const double begin = game.time();
    double lastDeed = 0;
    while (true) {
        const double now = game.time() - begin;
        if (now > longestLevel || isStuck(player))
            game.fail(format("Level {} does not end. In vain: {}", pace.level, player.inVain.substr(0, 400)));
        pace.hired = player.workers().CurrentWorkforceData()->TotalWorkersSpawned;
        // Longer frames save time in long levels, where less precision is needed.
        player.idleSeconds = std::clamp(now / 600, 0.1, 1.0);
        const std::string_view deed = player.act();
        if (deed.empty() && standsBeforeTheLastGate(game)) {
            pace.gates.push_back(now);
            return pace;
        }
        if (!isWorthwhile(deed)) continue;
        ++pace.deeds;
        if (lastDeed < firstMinutes) pace.longestEarlyWait = std::max(pace.longestEarlyWait, now - lastDeed);
        lastDeed = game.time() - begin;
        if (deed == "ActivateGate") pace.gates.push_back(now);
        if (game.level() != pace.level) return pace;
    }
}

int playVisit(Driver& game, double minutes) {
    game.backToLevel();
    GreedyPlayer player(game);
    player.playsMiniGames = true;
    player.idleSeconds = 2;
    int deeds = 0;
    for (const double end = game.time() + 60 * minutes; game.time() < end;) {
        deeds += isWorthwhile(player.act());
        if (isStuck(player)) game.fail("The visit gets nowhere. In vain: " + player.inVain.substr(0, 400));
    }
    game.backToLevel();
    return deeds;
}
