#pragma once
#include <string>
#include <vector>

class Driver;

// Statistics of one level, played by the greedy player. Times are in seconds of game time since the start of the level.
struct LevelPace {
    int level = 0;
    // When each gate was opened. The campaign's last gate never opens: its entry is when nothing else was left to do.
    std::vector<double> gates;
    double longestEarlyWait = 0;  // longest gap between actions in the first 3 minutes, ignoring gold collection
    int hired = 0, deeds = 0;

    double seconds() const { return gates.back(); }
    std::string text() const;  // returns a one-line summary for designers
};

// Plays the current level and the mini-game after it with the greedy player. In the last level, stops in front of the
// final gate. Fails the test if the level does not end.
LevelPace playLevel(Driver& game);
int levelsOfCampaign();
double targetMinutes(int level);  // the level duration that the balancing aims for
// Returns whether the campaign's last gate is ready, and only stays closed because there is no next level.
bool standsBeforeTheLastGate(Driver& game);

// Plays for this many minutes with the greedy player. Returns the number of actions, not counting gold collection.
int playVisit(Driver& game, double minutes);
