#pragma once

// Published when the program ends, right before the last save. Whoever still owes the player something, such as the
// effect of an ability whose display still runs, delivers it now.
struct LastSaveComingEvent {};

// Published before a forced save that ignores a SaveLock. Whatever the lock was to keep together has to be completed
// now.
struct ForcedSaveComingEvent {};
