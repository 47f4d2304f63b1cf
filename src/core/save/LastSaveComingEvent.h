#pragma once

// The program ends, and the game is saved right after this. Whoever has taken something and not yet paid for it does
// so now.
struct LastSaveComingEvent {};
