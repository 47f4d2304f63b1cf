#pragma once
#include "core/types/GridVector.h"

class CardInstance;
class DareDiriInstance;
class FTUETarget;
class GateInstance;
class IncomeGeneratorInstance;
class LevelGenericModel;
class MetaWumbleInstance;
class ObstacleInstance;
class WorkerInstanceBase;
struct BoxInstance;
struct MetaObstacleInstance;
struct UnclaimedTier;

// Performs the actions that the auto-player chooses. AutoPlayerActions calls the level's services; TouchingActions, for
// tests, simulates taps and drags.
class IAutoPlayerActions {
public:
    virtual bool IsBusy() const = 0;   // returns whether an action is still in progress
    virtual bool CanHire() const = 0;  // returns whether the hire button can be tapped now
    virtual bool CanOpen(const BoxInstance& box) const = 0;
    virtual bool CanOpen(const GateInstance& gate) const = 0;

    virtual void Hire() = 0;
    virtual void Merge(WorkerInstanceBase& a, WorkerInstanceBase& b) = 0;
    virtual void Place(WorkerInstanceBase& worker, GridVector cell, GridVector obstacle) = 0;  // any occupant makes way
    virtual void Activate(IncomeGeneratorInstance& building) = 0;
    virtual void Throw(DareDiriInstance& bomb, const ObstacleInstance& target) = 0;
    virtual void Collect(IncomeGeneratorInstance& building) = 0;
    virtual void Upgrade(IncomeGeneratorInstance& building) = 0;
    virtual void Automate(IncomeGeneratorInstance& building) = 0;
    virtual void OpenGate(const GateInstance& gate) = 0;
    virtual void OpenBox(const BoxInstance& box) = 0;
    virtual void PickUp(LevelGenericModel& thing) = 0;  // loot, a chest or a treat box
    virtual void Ring(const MetaObstacleInstance& bell) = 0;
    virtual void Upgrade(const CardInstance& card) = 0;
    virtual void Upgrade(const MetaWumbleInstance& wumble) = 0;
    virtual void PickBlossom(GridVector cell) = 0;
    virtual void ClaimFreeChest() = 0;
    virtual void ClaimRacePrize() = 0;
    virtual void Claim(const UnclaimedTier& tier) = 0;
    virtual void Follow(FTUETarget* target) = 0;  // taps the tutorial's target, or anywhere if it is null

protected:
    ~IAutoPlayerActions() = default;
};
