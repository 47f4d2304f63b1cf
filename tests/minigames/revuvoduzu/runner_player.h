#pragma once
#include "support/driver.h"

class RevUvoduzuMinigameManager;

RevUvoduzuMinigameManager* currentRun();                // null outside the crowd runner
RevUvoduzuMinigameManager& waitForTrack(Driver& game);  // until the count-down is over
void steerTo(Driver& game, float x);                    // for one frame; the finger stays down
void skipToTheChest();

// As playMiniGame does, once the count-down is over.
void runTheBestWay(Driver& game, const std::string& pictures = "");
