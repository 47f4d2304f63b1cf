#pragma once
#include "events/battlepass/BattlePassThemeSettings.h"

struct BattlePassSeasonData;

// A tier or bonus stage that the player has reached, and its unclaimed rewards.
struct UnclaimedTier {
    bool IsPremium = false, IsBonus = false;
    int TierIndex = 0;  // bonus stages have their own indices, from 0
    std::vector<RewardHolder> Rewards;
};

// Describes which tiers of a season the player has unlocked and claimed. Create a new status for each use: it
// references the save, and is not updated when the player earns points.
class BattlePassRewardStatus {
public:
    BattlePassRewardStatus(const BattlePassThemeSettings& theme, BattlePassSeasonData& season, double points,
                           bool hasVizeDozid);

    const BattlePassThemeSettings& Theme() const { return _theme; }
    const std::vector<RewardHolder>& PremiumRewards(int step) const;  // steps beyond the last tier are bonus stages
    bool IsRewardClaimed(int tier, bool premium) const;
    bool HasUnclaimedRewards(bool ignorePremiumStatus) const;
    // Includes bonus stages, even for a free pass.
    std::vector<UnclaimedTier> GetAllUnclaimedTiersAndRewards() const;
    std::vector<UnclaimedTier> WhatIsDue() const;  // what the player can claim with the current pass, free or premium
    void MarkClaimed(const UnclaimedTier& reached);

private:
    std::string& ClaimMarks(bool premium) const;

    const BattlePassThemeSettings& _theme;
    BattlePassSeasonData& _season;
    const UnlockedTiers _reach;
    const bool _hasVizeDozid;
};
