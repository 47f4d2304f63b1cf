#pragma once
#include "debug/tester.h"

void expectReadingChangesNothing(Tester& game);

// Tests one of `sweepShares` parts of the debug pages. Each page is tested in a new game, which `enter` takes to the
// right place. Presses every button that is not marked as drastic, and writes 0, -1 and a huge number into every field.
// Nothing may throw, and the save must load afterwards, but pages may log errors. To test only one page, set the
// environment variable SWEEP to its category.
constexpr int sweepShares = 8;
void sweepPages(int share, Player player, void (*enter)(Tester& game));
