#pragma once
#include <string_view>

#include "debug/autoplayer/AutoPlayerNode.h"
#include "player/touching_actions.h"
#include "support/driver.h"

class IncomeGeneratorFactory;
class ObstacleFactory;
class WorkerFactory;

// Plays the level as an eager person would: the auto-player with TouchingActions. It pays no money, spends no gems and
// watches no film.
class GreedyPlayer : public TouchingActions {
public:
    explicit GreedyPlayer(Driver& game);  // which goes in steps of 0.1 s from now on

    Driver& game;
    double idleSeconds = 0.1;  // the length of the frame that passes when there is nothing to do
    std::string_view act();    // gives the name of the node that has acted, such as "OpenBox"; without one, empty

    void leaveToTheGuide(std::string_view node);  // this node never acts; to be called before the first deed

    // Of the level that is being played.
    const WorkerFactory& workers() const;
    const ObstacleFactory& obstacles() const;
    const IncomeGeneratorFactory& buildings() const;

private:
    void makeNodes();

    Ref<Scope> _level;  // for which the nodes were made
    AutoPlayerNodes _nodes;
    std::optional<size_t> _last;
};

inline bool isWorthwhile(std::string_view deed) { return !deed.empty() && deed != "CollectBuildingResource"; }
