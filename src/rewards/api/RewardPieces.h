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
    virtual bool IsReady() const { return true; }  // earlier taps do nothing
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

// The tile of something that is collected, while it presents new copies.
class ICopiesTile {
public:
    virtual void SetFakeCardRewardAmount(int heldAfter, int gained) = 0;  // its bar shows what was held before
    virtual void ShowRewardAmounts() = 0;
    virtual void SetFaceUp(bool isFaceUp) = 0;
    virtual Task<> PlayRewardAmount() = 0;  // counts up
    virtual void ResetCardGranting() = 0;   // as after counting
    virtual void TriggerCardReveal(float duration, float delay) = 0;

protected:
    ~ICopiesTile() = default;
};

class IMetaWumbleRewardTile : public ICopiesTile {
public:
    virtual void SetMetaWumbleData(ElementId wumble, bool forceUnownedState, const std::string& campaignId) = 0;
    virtual void ResetForcedUnowned() = 0;

protected:
    ~IMetaWumbleRewardTile() = default;
};
