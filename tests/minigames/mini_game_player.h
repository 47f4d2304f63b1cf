#pragma once
#include "support/driver.h"

class JDManager;

// Returns the addresses of all boards or tracks in this folder of content/, without mirrored ones. Needs a running
// game.
std::vector<std::string> miniGamesIn(std::string_view folder);

// Leaves the level and loads this mini-game, as the last gate does.
void enterMiniGame(Driver& game, const std::string& settings);

// Plays the current mini-game to its end, with the same strategy as the auto-player. If `pictures` is not empty, takes
// a screenshot every 1.5 seconds, with a name that begins with `pictures`.
void playMiniGame(Driver& game, const std::string& pictures = "");

// These functions play the drop board.

JDManager* currentBoard();                // null outside the drop board
JDManager& waitForBoard(Driver& game);    // returns when the countdown is over
void holdCartAt(float x);                 // puts the finger down, or moves it there
void pourAllAt(Driver& game, float x);    // holds the cart there until the game has ended
void playBoardWell(Driver& game);         // keeps the cart above the best gates until the game has ended
std::function<float()> followTheGates();  // returns a function that chooses the cart's position; call it in each frame
