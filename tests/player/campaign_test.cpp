// These tests also print statistics for balancing the game.
#include "player/campaign.h"

#include <gtest/gtest.h>
#include <malloc.h>

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <utility>

#include "app/api/GameModeMessages.h"
#include "debug/simulated_run.h"
#include "engine/canvas/rectangle.h"
#include "engine/platform/options.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/ui/floating_views.h"
#include "player/veteran.h"
#include "support/driver.h"

namespace {
// The limits are wide, because luck alone can change a level's duration by a third, and every change to the game alters
// the sequence of random numbers.
double playLevelInAboutItsTime(Driver& game) {
    const LevelPace pace = playLevel(game);
    const double minutes = pace.seconds() / 60, target = targetMinutes(pace.level);
    std::cout << pace.text() << format("; target {:.0f}", target) << std::endl;
    EXPECT_GT(minutes, target / 3);
    EXPECT_LT(minutes, target * 2.5);
    return minutes;
}

// Returns the minutes that a simulated player needs for each level, including the mini-game before it.
std::vector<double> simulatedMinutes(int seed) {
    setenv("TOLLMARK_SEED", std::to_string(seed).c_str(), true);
    Driver game({.isNew = true,
                 .prepare = [](Scope& program) { program.get<ProgramOptions>().simulate = true; },
                 .startsByHand = true});
    game.frameSeconds = 1.0 / 60;
    DateTime begin = game.now();
    std::vector<double> minutes;
    const auto endLevel = [&] {
        minutes.push_back((game.now() - begin).TotalMinutes());
        begin = game.now();
    };
    game.hear<LoadMiniGameEvent>([&](const LoadMiniGameEvent&) { endLevel(); });
    EXPECT_EQ(SimulatedRun(game).status, 0);
    endLevel();
    game.close();
    return minutes;
}

std::string savingsOf(const Driver& game) {
    using enum CurrencyTypes;
    return format("{:5.0f} gems, {:6.0f} elixir, {:6.0f} syrup", game.wallet(Gem), game.wallet(Elixir),
                  game.wallet(Syrup));
}

void expectTheLastGateStaysShut(Driver& game) {
    const GridVector lastGate = game.service<GateFactory>().NextGate()->IdPos();
    game.lookAt(lastGate.ToVec3XZ());
    SceneObject& sign = *viewOverGate(game, lastGate, "Marker").child("ComingSoon");
    EXPECT_TRUE(sign.activeInHierarchy());
    game.tapScreen(sign.rectangle()->toScreen(sign.rectangle()->rect().center()));
    game.wait(10);
    game.backToLevel();
    game.restart();
    EXPECT_EQ(game.level(), levelsOfCampaign());
}

// Plays the current event for a minute, or claims its prize if the event is over. Returns whether it was over.
bool lookAfterTheEvent(Driver& game) {
    using enum LTEStates;
    const LTEStates state = game.service<LTEService>().LTEState();
    if (state == Claim) {
        openEventTab(game);
        game.tap(TollmarkPanelIds::HUD, "Claim/Finish");
        game.wait(1);
    } else if (state == Active || state == CanStart || state == RollingStart) {
        enterEvent(game);
        playVisit(game, 1);
        leaveEvent(game);
    }
    game.backToLevel();
    return state == Claim;
}

double megabytesInUse() {
    const struct mallinfo2 heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1e6;
}
}  // namespace

// Plays the whole campaign in one go. A test player that starts in a later level lacks cards and Wumbles, and would
// need three times as long.
TEST(LongCampaign, KeepsItsPaceFromAFreshSaveToItsLastGate) {
    Driver game({.isNew = true});
    double played = 0, planned = 0;
    for (int level = 1; level <= levelsOfCampaign(); ++level) {
        ASSERT_EQ(game.level(), level);
        played += playLevelInAboutItsTime(game);
        planned += targetMinutes(level);
        if (level == 8) EXPECT_NEAR(played, planned, planned / 3);
    }
    EXPECT_NEAR(played, planned, planned / 2);
    expectTheLastGateStaysShut(game);
}

// A level that takes much longer than its neighbours feels like a wall. A single run depends too much on luck, so this
// test compares the averages of several runs.
TEST(LongCampaign, HasNoWallsWhateverTheLuck) {
    constexpr int runs = 3;
    std::vector<double> minutes(size_t(levelsOfCampaign()) + 2);  // average per level, with a 0 before and after
    for (int seed = 1; seed <= runs; ++seed) {
        const std::vector<double> run = simulatedMinutes(seed);
        ASSERT_EQ(run.size(), minutes.size() - 2);
        for (size_t i = 0; i < run.size(); ++i) minutes[i + 1] += run[i] / runs;
    }
    for (size_t level = 1; level < minutes.size() - 1; ++level) {
        const double compared = minutes[level] / std::max(minutes[level - 1], minutes[level + 1]);
        std::cout << format("Level {:2}: {:5.1f} min, {:.2f} of its longer neighbour", level, minutes[level], compared)
                  << std::endl;
        EXPECT_LE(compared, 1.25) << "level " << level;
    }
}

TEST(LongVisits, FourADayReachTheLastGateWithoutMoneyOrFilms) {
    const DateTime firstDay = DateTime::Of(2026, 3, 4);
    constexpr int hours[] = {8, 12, 17, 21};
    Driver game({.isNew = true, .date = firstDay + TimeSpan::FromHours(hours[0])});
    int fewestDeeds = 1000;
    for (int visit = 0; !standsBeforeTheLastGate(game); ++visit) {
        const int day = visit / 4, level = game.level();
        ASSERT_LT(day, 90) << "in level " << level;
        if (visit > 0) game.restart(firstDay + TimeSpan::FromHours(24 * day + hours[visit % 4]) - game.now());
        const int deeds = playVisit(game, 10);
        EXPECT_GT(deeds, 0) << "on day " << day + 1;
        fewestDeeds = std::min(fewestDeeds, deeds);
        if (game.level() == level && !standsBeforeTheLastGate(game)) continue;
        std::cout << format("Level {:2} ends on day {:2}, visit {}: {}; {} deeds at its dullest visit", level, day + 1,
                            visit % 4 + 1, savingsOf(game), std::exchange(fewestDeeds, 1000))
                  << std::endl;
    }
}

TEST(LongVisits, TwoMinutesFourTimesADayAreEnoughToTakePartInBothRaces) {
    Driver game({.isNew = true});
    while (game.level() < 9) playLevel(game);
    int bones = 0, points = 0;
    for (int visit = 0; visit < 20; ++visit) {
        game.restart(TimeSpan::FromHours(6));
        const int before = savedBoneRace(game).JubbleBonesCollected;
        playVisit(game, 2);
        bones += std::max(savedBoneRace(game).JubbleBonesCollected - before, 0);
        if (game.level() == 9) points = coopRaceOf(game).PlayerPoints();
    }
    std::cout << format("{} bones, and {} points for the team; now in level {}", bones, points, game.level())
              << std::endl;
    EXPECT_GT(bones, 0);
    EXPECT_GT(points, 15);
}

// Detects memory leaks. Plays for a month without a restart; the game is only minimised between visits.
TEST(LongMonth, InOneProcessNeedsLittleMoreMemoryThanItsFirstDays) {
    Player player = veteran(5);
    player.date = carouselOpens + TimeSpan::FromHours(1);
    Driver game(player);
    double early = 0;
    double late = 1e9;  // the lowest value of the last five days, because memory use fluctuates
    int eventsFinished = 0;
    for (int day = 1; day <= 30; ++day) {
        game.backToLevel();
        // Content stays in memory after its first use. So the first days play whole levels with their mini-games, and
        // day 10 is the baseline.
        if (day <= 3) playLevel(game);
        playVisit(game, day <= 3 ? 1 : 4);
        eventsFinished += lookAfterTheEvent(game);
        std::cout << format("Day {:2}: level {:2}, {:.1f} MB", day, game.level(), megabytesInUse()) << std::endl;
        if (day == 10) early = megabytesInUse();
        if (day > 25) late = std::min(late, megabytesInUse());
        if (day < 30) skipTo(game, player.date + TimeSpan::FromDays(day));
    }
    EXPECT_GT(game.level(), 9);
    EXPECT_GT(eventsFinished, 2);
    EXPECT_LE(late, early * 1.15);
}
