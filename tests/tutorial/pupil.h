#pragma once
#include <string>
#include <vector>

#include "core/types/TutorialTypes.h"
#include "engine/base/log.h"
#include "support/driver.h"

class FTUEService;
class FTUEStep;
class GreedyPlayer;
class PNL_FTUEDarkenator;

// Simulates a player who only follows the guide: touches where the hand points, or the middle of the screen if there is
// no hand. Closes popups when the guide is not there.
class Pupil {
public:
    explicit Pupil(Driver& game) : _game(game) {}

    void act();  // makes one touch, or waits for a moment
    void playUntil(std::string_view what, const std::function<bool()>& isDone, double limit = 60);
    void finish(FTUESectionId section, double limit = 60);
    // Plays until this step has started. A very short step may already be over.
    void playUpTo(FTUESectionId section, int step);

    double secondsAWord = 0;    // time to read the guide's lines, in seconds per word
    bool onlyTaps = false;      // taps even where the hand shows a swipe
    std::string picturePrefix;  // if set, saves screenshots of the steps, with this prefix in their names
    std::string complaints;     // the warnings that the tutorial has logged
    double longestStep = 0;     // the duration of the longest step, in seconds

private:
    void watchStep();
    bool reads(const FTUEStep& step) const;
    void swipeLikeTheHand();

    Driver& _game;
    std::string _step, _drawnStep;
    double _stepBegan = 0;
    PanelID _top;
    int _attempts = 0;
    LogListener _listener{[this](const LogEntry& entry) {
        if (entry.level == LogLevel::Warning &&
            std::string_view(entry.place.file).find("src/tutorial/") != std::string_view::npos)
            complaints.append(entry.text) += "\n";
    }};
};

// Plays until `isDone` returns true: `pupil` follows the lessons, and `player` plays between them, with a pause (in
// seconds) before each action.
void playGuided(GreedyPlayer& player, Pupil& pupil, double pause, const std::function<bool()>& isDone);

FTUEService& tutorialOf(Driver& game);
PNL_FTUEDarkenator& overlayOf(Driver& game);
int activeStepOf(Driver& game);  // returns the index of the active step, or -1 if there is none

// Enables the tutorial in the middle of a level, and marks all sections except `toCome` as completed.
void beginTutorial(Driver& game, const std::vector<FTUESectionId>& toCome);
void comeBackGuided(Driver& game);  // starts a closed or killed game again, with the tutorial enabled
