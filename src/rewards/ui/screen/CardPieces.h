#pragma once
#include "engine/scene/scene.h"
#include "rewards/api/RewardPieces.h"

class CardInstance;
class CardUI;
class CardUnlockUI;

// A card's tile on the reward screen.
class CardRewardTile : public Component, public ICopiesTile {
public:
    void SetCardData(CardInstance& card, const std::string& campaignId);

    void SetFakeCardRewardAmount(int heldAfter, int gained) override;
    void ShowRewardAmounts() override;
    void SetFaceUp(bool isFaceUp) override;
    Task<> PlayRewardAmount() override;
    void ResetCardGranting() override;
    void TriggerCardReveal(float duration, float delay) override;

protected:
    Ref<CardUI> _card;
};

// The step in which a card's lock breaks.
class CardUnlockStep : public Component, public IRewardSequence {
public:
    Task<> Play(std::shared_ptr<const RewardResults> results) override;

protected:
    Ref<CardUnlockUI> _unlock;
};
