// Monkey tests of the whole game. A failure lists the latest actions. To get a screenshot of the failure, run the test
// with `tools/gallery --flow NAME FOLDER`.
#include "player/monkey.h"

#include <gtest/gtest.h>

#include "events/lte/event_player.h"
#include "level/api/LevelLayoutSet.h"

namespace {
// The seed also selects the player's level: 0 is a new player, the others are spread over the campaign. Every fourth
// seed starts inside an event.
void letMonkeyPlay(int seed, int deeds, bool isGuided = false) {
    int levels = 0;
    {
        const Game game;
        levels = Asset<LevelLayoutSet>("levels/MainLevels")->TotalLevels();
    }
    Driver game({.level = 1 + seed * 7 % levels,
                 .isNew = seed == 0,
                 .isGuided = isGuided,
                 .date = Player().date + TimeSpan::FromDays(seed),
                 .seed = uint32_t(seed)});
    game.frameSeconds = Driver::uneven;
    if (seed % 4 == 3) {
        game.restart(sorbetOpens + TimeSpan::FromDays(12 + 4 * (seed / 4)) - game.now());
        game.wait(2);
        enterEvent(game);
    }
    Monkey(game, uint32_t(seed) * 2'654'435'761u + 1).play(deeds);
}

struct ShortMonkey : testing::TestWithParam<int> {};
struct LongMonkey : testing::TestWithParam<int> {};
struct LongGuidedMonkey : testing::TestWithParam<int> {};
}  // namespace

TEST_P(ShortMonkey, BreaksNothing) { letMonkeyPlay(GetParam(), 200); }
INSTANTIATE_TEST_SUITE_P(Seeds, ShortMonkey, testing::Range(0, 4), testing::PrintToStringParamName());

TEST_P(LongMonkey, BreaksNothing) { letMonkeyPlay(GetParam(), 2000); }
INSTANTIATE_TEST_SUITE_P(Seeds, LongMonkey, testing::Range(4, 16), testing::PrintToStringParamName());

// Runs with the tutorial enabled, and with none of its lessons completed.
TEST_P(LongGuidedMonkey, BreaksNothing) { letMonkeyPlay(GetParam(), 800, true); }
INSTANTIATE_TEST_SUITE_P(Seeds, LongGuidedMonkey, testing::Range(0, 8), testing::PrintToStringParamName());
