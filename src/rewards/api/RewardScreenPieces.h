#pragma once
#include <memory>
#include <string>

#include "core/config/ElementId.h"
#include "engine/base/task.h"

struct RewardResults;

// The components with which other modules show their rewards on the reward screen. The prefab of the screen names them
// by the kind of reward.

// A piece that stands in the middle of the screen until the player taps.
class IRewardScreenPiece {
public:
    virtual void Setup(const RewardResults& results, bool forceMainGame) = 0;
    virtual bool IsReady() const { return true; }  // while it is not ready, a tap only calls Hurry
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

// The tile of a Wumble, while it presents new copies.
class IMetaWumbleRewardTile {
public:
    virtual void SetMetaWumbleData(ElementId wumble, bool forceUnownedState, const std::string& campaignId) = 0;
    virtual void ResetForcedUnowned() = 0;  // lets the tile show again whether the Wumble is active

protected:
    ~IMetaWumbleRewardTile() = default;
};
