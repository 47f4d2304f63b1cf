#pragma once
#include "events/battlepass/BattlePassThemeSettings.h"

struct BattlePassSeasonData;

// A tier or bonus stage that the player has reached, with what it still owes them.
struct UnclaimedTier {
    bool IsPremium = false, IsBonus = false;
    int TierIndex = 0;  // bonus stages count from 0 again
    std::vector<RewardHolder> Rewards;
};

// Tells how far a player is on the ladder of a season, and what the player has claimed. It refers to the save and does
// not follow the player's points, so ask for a new one each time.
class BattlePassRewardStatus {
public:
    BattlePassRewardStatus(const BattlePassThemeSettings& theme, BattlePassSeasonData& season, double points,
                           bool hasVizeDozid);

    const BattlePassThemeSettings& Theme() const { return _theme; }
    const std::vector<RewardHolder>& PremiumRewards(int step) const;  // `step` may also be a bonus stage
    bool IsRewardClaimed(int tier, bool premium) const;
    bool HasUnclaimedRewards(bool ignorePremiumStatus) const;
    // Includes bonus stages, even for a free pass.
    std::vector<UnclaimedTier> GetAllUnclaimedTiersAndRewards() const;
    std::vector<UnclaimedTier> WhatIsDue() const;  // what the player gets without buying premium
    void MarkClaimed(const UnclaimedTier& reached);

private:
    std::string& ClaimMarks(bool premium) const;

    const BattlePassThemeSettings& _theme;
    BattlePassSeasonData& _season;
    const UnlockedTiers _reach;
    const bool _hasVizeDozid;
};
