#pragma once

// Published when the program exits, right before the final save. Listeners must grant whatever the player is still
// owed, such as the effect of an ability whose animation is still playing.
struct LastSaveComingEvent {};

// Published before a forced save that overrides a SaveLock. Code that relies on the lock must complete what it has
// started, so that the save is consistent.
struct ForcedSaveComingEvent {};
