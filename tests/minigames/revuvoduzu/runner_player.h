#pragma once
#include "support/driver.h"

class RevUvoduzuMinigameManager;

RevUvoduzuMinigameManager* currentRun();                // null outside the crowd runner
RevUvoduzuMinigameManager& waitForTrack(Driver& game);  // until the count-down is over
void steerTo(Driver& game, float x);                    // for one frame; the finger stays down
void skipToTheChest();

// Takes the best side of each gate and dodges obstacles, by the finger alone, until the game has ended. With a name,
// there is a picture every few seconds.
void runTheBestWay(Driver& game, const std::string& pictures = "");
