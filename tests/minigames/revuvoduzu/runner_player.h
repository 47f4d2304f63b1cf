#pragma once
#include "support/driver.h"

class RevUvoduzuMinigameManager;

RevUvoduzuMinigameManager* currentRun();                // null outside the crowd runner
RevUvoduzuMinigameManager& waitForTrack(Driver& game);  // returns when the countdown is over
void steerTo(Driver& game, float x);                    // runs one frame; the finger stays down
void skipToTheChest();

// Waits until the countdown is over, then calls playMiniGame().
void runTheBestWay(Driver& game, const std::string& pictures = "");
