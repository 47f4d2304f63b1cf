#pragma once
#include <string>
#include <vector>

class Driver;

// How one level went for the greedy player. Times are seconds of play, from the level's beginning.
struct LevelPace {
    int level = 0;
    std::vector<double> gates;    // when each was opened; the last one of the campaign, when it could have been
    double longestEarlyWait = 0;  // in its first minutes, with nothing to do but to collect gold
    int hired = 0, deeds = 0;

    double seconds() const { return gates.back(); }
    std::string text() const;  // a line for designers
};

// Lets the greedy player play the level in which the game stands, and the mini-game after it. Where no level follows,
// it stops before the last gate. A level that does not end fails.
LevelPace playLevel(Driver& game);
int levelsOfCampaign();
double targetMinutes(int level);             // what the plan is tuned to
bool standsBeforeTheLastGate(Driver& game);  // of the campaign, and could pay for it

// Lets the greedy player play for so many minutes. Returns how many things it found to do, beside collecting gold.
int playVisit(Driver& game, double minutes);
