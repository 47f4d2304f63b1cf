#pragma once
#include "support/driver.h"

class JDManager;

// Leaves the level for a mini-game, as its last gate would.
void enterMiniGame(Driver& game, const std::string& settings);

// Moves the finger as the auto-player would, until the game has ended. If `pictures` gives them a name, it draws
// pictures every 1.5 seconds.
void playMiniGame(Driver& game, const std::string& pictures = "");

// The drop board.
JDManager* currentBoard();                // null outside the drop board
JDManager& waitForBoard(Driver& game);    // until the count-down is over
void holdCartAt(float x);                 // puts the finger down, or moves it
void pourAllAt(Driver& game, float x);    // until the game has ended
void playBoardWell(Driver& game);         // the same, above the best gates
std::function<float()> followTheGates();  // where to hold the cart, asked in each frame
