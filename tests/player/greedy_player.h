#pragma once
#include "support/driver.h"

class IncomeGeneratorFactory;
class ObstacleFactory;
class WorkerFactory;
struct WorkPosition;
enum class SystemUnlockingTypes;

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
    ClaimChest,
    Automate,
    OpenGate
};

// Plays the level with one finger, as an eager person would: it does what is worth most at the moment, one thing after
// the other. It looks at the services of the level, but changes things only by touches.
class GreedyPlayer {
public:
    explicit GreedyPlayer(Driver& game);  // which goes in steps of 0.1 s from now on

    bool leavesLevels = true;
    bool playsMiniGames = false;  // for their prizes; else it only gets through
    double idleSeconds = 0.1;     // so long is the frame that passes when there is nothing to do
    Deed act();
    bool canHire() const;
    std::vector<WorkPosition> placesToDig() const;  // that are free and within reach
    std::string inVain;                             // touches that did not do what they were for

    // Of the level that is being played.
    const WorkerFactory& workers() const;
    const ObstacleFactory& obstacles() const;
    const IncomeGeneratorFactory& buildings() const;

private:
    bool activate();
    bool collect();
    bool automate();
    bool upgrade(double gold);  // for so much at most, as far as the first level goes
    bool upgradeCard();
    bool claimFreeChest();
    bool openGate();
    void leaveLevel();
    bool openBox();
    bool pickUp();
    bool merge();
    bool hire();
    bool sendToWork();
    bool throwBomb();
    bool isUnlocked(SystemUnlockingTypes system) const;
    void idle();
    void expect(bool isDone, std::string_view deed);

    Driver& _game;
    double _nextThrow = 0;
};
