#pragma once
#include "app/start/started_game.h"
#include "core/types/GridVector.h"

class HUD;
class IncomeGeneratorFactory;
class LevelGridState;
class ObstacleFactory;
class WorkerFactory;
class WorkerMergeResolutionHandler;
class WorldView;
struct WorkPosition;

enum class Deed { None, Activate, Merge, Hire, Dig, Collect };

// Plays the level with one finger, as an eager person would: it does what is worth most at the moment, one thing after
// the other. It looks at the services of the level, but changes things only by touches.
class GreedyPlayer {
public:
    explicit GreedyPlayer(StartedGame& game);  // whose level has begun

    Deed act();  // with nothing to do, one frame passes
    bool canHire() const;
    std::vector<WorkPosition> placesToDig() const;  // that are free and within reach
    std::string inVain;                             // touches that did not do what they were for

    // Somebody closes the window, also in the middle of a drag: then `act` throws this.
    struct Quit {};
    double quitAt = 1e9;

    const WorkerFactory& workers;
    const ObstacleFactory& obstacles;
    const IncomeGeneratorFactory& buildings;

private:
    bool tapBuilding(bool isNew);
    bool merge();
    bool hire();
    bool sendToWork();
    void expect(bool isDone, std::string_view deed);
    void frame();
    void tap(Vec2 point);
    void drag(GridVector from, GridVector to);
    Vec2 seenAt(GridVector cell, float height) const;

    StartedGame& _game;
    HUD& _hud;
    const LevelGridState& _grid;
    const WorkerMergeResolutionHandler& _merging;
    const WorldView& _view;
};
