#pragma once

// The program ends, and the game is saved right after this. Whoever has taken something and not yet paid for it does
// so now.
struct LastSaveComingEvent {};

// The same for a forced save in the middle of the game, which passes every SaveLock: what the locks were to keep
// together has to be complete now.
struct ForcedSaveComingEvent {};
