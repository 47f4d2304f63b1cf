#pragma once
#include "rewards/api/RewardResults.h"
#include "rewards/chests/ChestFactory.h"

class CampaignProgress;
class IncomeGeneratorInstance;
struct ActivatableSettings;

// Grants the rewards for activating a building or opening a checkpoint, and adds them to the results for the reward
// screen.
struct ActivationRewardPayout {
    ChestFactory& Chests;
    const ActivatableSettings& Settings;
    CampaignProgress& Progress;

    // Does nothing if the ID is empty or the player already owns the card.
    void UnlockCard(const std::string& cardId, RewardResultsList& results) const;
    void GrantChest(ChestParameters chest, RewardResultsList& results) const;

    ChestParameters ChestOf(const IncomeGeneratorInstance& factory) const;
    void GrantFor(const IncomeGeneratorInstance& factory, RewardResultsList& results) const;
};
