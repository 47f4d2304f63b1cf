#pragma once
#include <string_view>

#include "debug/autoplayer/AutoPlayerNode.h"
#include "player/touching_actions.h"
#include "support/driver.h"

class IncomeGeneratorFactory;
class ObstacleFactory;
class WorkerFactory;

// Plays as an eager player would: runs the auto-player with TouchingActions. Spends no money or gems, and watches no
// ads.
class GreedyPlayer : public TouchingActions {
public:
    explicit GreedyPlayer(Driver& game);  // sets the frame time to 0.1 s

    Driver& game;
    double idleSeconds = 0.1;  // the frame time while there is nothing to do
    // Performs one action, and returns the name of its node, such as "OpenBox". If there is nothing to do, runs a frame
    // and returns an empty string.
    std::string_view act();

    // Disables a node of the auto-player, so that its action is left to the tutorial. Call this before the first act().
    void leaveToTheGuide(std::string_view node);

    const WorkerFactory& workers() const;
    const ObstacleFactory& obstacles() const;
    const IncomeGeneratorFactory& buildings() const;

private:
    void makeNodes();

    Ref<Scope> _level;  // the level for which _nodes were created
    AutoPlayerNodes _nodes;
    std::optional<size_t> _last;
};

inline bool isWorthwhile(std::string_view deed) { return !deed.empty() && deed != "CollectBuildingResource"; }
