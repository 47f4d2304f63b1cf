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

// A player who knows nothing but what the guide shows: he touches where the hand points, anywhere when there is none,
// and closes popups when he is left alone with them.
class Pupil {
public:
    explicit Pupil(Driver& game) : _game(game) {}

    void act();  // one touch, or a moment of waiting
    void playUntil(std::string_view what, const std::function<bool()>& isDone, double limit = 60);
    void finish(FTUESectionId section, double limit = 60);
    void playUpTo(FTUESectionId section, int step);  // until that step, or a later one, has begun

    double secondsAWord = 0;    // that he reads before he does what it says
    bool onlyTaps = false;      // also where the hand swipes
    std::string picturePrefix;  // with one, every step that waits for him is drawn
    std::string complaints;     // what the tutorial has warned of
    double longestStep = 0;     // in seconds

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

// He obeys the guide, and between the lessons he plays as eagerly as anybody, with a pause before each deed.
void playGuided(GreedyPlayer& player, Pupil& pupil, double pause, const std::function<bool()>& isDone);

FTUEService& tutorialOf(Driver& game);
PNL_FTUEDarkenator& overlayOf(Driver& game);
int activeStepOf(Driver& game);  // from 0; -1 without one

// Switches the tutorial on in the middle of a level, with all sections completed but these.
void beginTutorial(Driver& game, const std::vector<FTUESectionId>& toCome);
void comeBackGuided(Driver& game);  // after the window was closed, or the game killed
