#pragma once
#include <memory>
#include <string>

#include "core/config/ElementId.h"
#include "engine/base/task.h"

struct RewardResults;

// What other rooms put on the reward screen. Its template names their components; a step without one ends at once.

// Stands in the middle until the player taps the screen.
class IRewardPiece {
public:
    virtual void Setup(const RewardResults& results, bool forceMainGame) = 0;
    virtual bool IsReady() const { return true; }  // an earlier tap only hurries it
    virtual void Hurry() {}
    virtual void CleanUpSequence() {}

protected:
    ~IRewardPiece() = default;
};

// Slides in, takes its own taps, and slides out when it is done.
class IRewardSequence {
public:
    virtual Task<> Play(std::shared_ptr<const RewardResults> results) = 0;

protected:
    ~IRewardSequence() = default;
};

// The tile of a Wumble, while it presents new copies.
class IMetaWumbleRewardTile {
public:
    virtual void SetMetaWumbleData(ElementId wumble, bool forceUnownedState, const std::string& campaignId) = 0;
    virtual void ResetForcedUnowned() = 0;  // it shows that its copies have woken it

protected:
    ~IMetaWumbleRewardTile() = default;
};
