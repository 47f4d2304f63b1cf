#pragma once
#include "support/driver.h"

// A player for whom everything runs at once. The Driver's usual players have let offers, seasons and cycles pass so
// that tests of one feature are left in peace; this one meets them all as they come.
Player veteran(int level);

// Sets going what a player may have bought or earned: the pet, Vize Dozid, the income boost, and a full crew.
void wakeEverything(Driver& game);
