#pragma once
#include "debug/autoplayer/AutoPlayerNode.h"
#include "player/touching_hands.h"
#include "support/driver.h"

class IncomeGeneratorFactory;
class ObstacleFactory;
class WorkerFactory;

enum class Deed {
    None,
    Activate,
    Merge,
    Hire,
    Dig,
    Bomb,
    Collect,
    OpenBox,
    PickUp,
    Upgrade,
    UpgradeCard,
    UpgradeWumble,
    ClearBell,
    Claim,
    Automate,
    OpenGate
};

// Plays the level as an eager person would: the auto-player's nodes and some of its own decide, and touching hands do.
// Its nodes take no turns: of those that can act, the first in its profile does. It pays no money, spends no gems and
// watches no film.
class GreedyPlayer : public TouchingHands {
public:
    explicit GreedyPlayer(Driver& game);  // which goes in steps of 0.1 s from now on

    Driver& game;
    bool leavesLevels = true;
    double idleSeconds = 0.1;  // so long is the frame that passes when there is nothing to do
    Deed act();

    // Of the level that is being played.
    const WorkerFactory& workers() const;
    const ObstacleFactory& obstacles() const;
    const IncomeGeneratorFactory& buildings() const;

private:
    void makeNodes();

    Ref<Scope> _level;  // for which the nodes were made
    AutoPlayerNodes _nodes;
};

// One line of its profile, which stands in greedy_profile.cpp.
struct GreedyHabit {
    Deed deed;
    std::function<AutoPlayerNode*(GreedyPlayer& player)> makeNode;
};
const std::vector<GreedyHabit>& greedyProfile();
