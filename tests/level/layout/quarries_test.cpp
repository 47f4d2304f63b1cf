#include <gtest/gtest.h>

#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridState.h"
#include "support/driver.h"

// The start of each quarry and its last gate: tools/gallery --flow 'Quarries.*' FOLDER draws two sheets of them, and
// --flow '*Quarries.*/7' those of the eighth.
struct Quarries : testing::TestWithParam<int> {};

TEST_P(Quarries, IsAPlaceOfItsOwn) {
    Driver game({.level = GetParam()});
    game.picture(format("Starts/{:02}", GetParam()));
    const GridVector last = game.service<LevelGridState>().AllGatePositions().back();
    game.lookAt(game.service<GateFactory>().TryGetGateAtPosition(last)->ModelWorldPosition());
    game.wait(1);
    game.picture(format("LastGates/{:02}", GetParam()));
}
INSTANTIATE_TEST_SUITE_P(, Quarries, testing::Range(1, 31));
