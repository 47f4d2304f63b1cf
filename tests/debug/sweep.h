#pragma once
#include "debug/tester.h"

void expectReadingChangesNothing(Tester& game);

// Takes a share of the categories, each in a game of its own that `enter` brings to the place: presses every button
// that is not drastic, and writes 0, -1 and a huge number into every field. Nothing may throw, and the save must load
// afterwards. Errors that a page logs are its answer. With SWEEP=Category in the environment only that one is taken.
constexpr int sweepShares = 8;
void sweepPages(int share, Player player, void (*enter)(Tester& game));
