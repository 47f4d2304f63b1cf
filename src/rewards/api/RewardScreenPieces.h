#pragma once
#include <memory>
#include <string>

#include "core/config/ElementId.h"
#include "engine/base/task.h"

struct RewardResults;

// Interfaces for components that show other modules' rewards on the reward screen. The screen's prefab maps kinds of
// reward to their IRewardScreenPiece or IRewardScreenStep.

// A component that the reward screen shows until the player taps.
class IRewardScreenPiece {
public:
    virtual void Setup(const RewardResults& results, bool forceMainGame) = 0;
    virtual bool IsReady() const { return true; }  // while this returns false, taps only call Hurry
    virtual void Hurry() {}
    virtual void CleanUpSequence() {}

protected:
    ~IRewardScreenPiece() = default;
};

// A step that slides in, handles taps itself, and slides out when it is done.
class IRewardScreenStep {
public:
    virtual Task<> Play(std::shared_ptr<const RewardResults> results) = 0;

protected:
    ~IRewardScreenStep() = default;
};

// A tile on the reward screen that shows a Wumble and its new copies.
class IMetaWumbleRewardTile {
public:
    virtual void SetMetaWumbleData(ElementId wumble, bool forceUnownedState, const std::string& campaignId) = 0;
    virtual void ResetForcedUnowned() = 0;  // ends `forceUnownedState`: shows the Wumble's real state again

protected:
    ~IMetaWumbleRewardTile() = default;
};
