#pragma once
#include "support/driver.h"

// A player for whom many features are active at once. The default test player gets no offers to remove ads and no new
// battle pass seasons; this one does.
Player veteran(int level);

// Starts a bone race, and activates the pet, the king (Vize Dozid) and the income boost. Also adds a full crew.
void wakeEverything(Driver& game);
