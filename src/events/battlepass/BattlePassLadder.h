#pragma once
#include "events/battlepass/BattlePassThemeSettings.h"

struct BattlePassSeasonData;

// A cell of the ladder that the player has reached.
struct BattlePassEntry {
    bool IsPremiumEntry = false, IsBonusEntry = false;
    int TierIndex = 0;  // bonus stages count from 0 again
    std::vector<RewardHolder> EntryRewards;
};

// Tells how far a player is on the ladder of a season, and what the player has claimed. It refers to the save and does
// not follow the player's points, so ask for a new ladder each time.
class BattlePassLadder {
public:
    BattlePassLadder(const BattlePassThemeSettings& theme, BattlePassSeasonData& season, double points,
                     bool hasVizeDozid);

    const BattlePassThemeSettings& Theme() const { return _theme; }
    const std::vector<RewardHolder>& PremiumRewards(int step) const;  // `step` may also be a bonus stage
    bool IsRewardClaimed(int tier, bool premium) const;
    bool HasUnclaimedRewards(bool ignorePremiumStatus) const;
    std::vector<BattlePassEntry> GetAllUnclaimedTiersAndRewards() const;  // includes bonus stages, even for a free pass
    std::vector<BattlePassEntry> WhatIsDue() const;                       // what the player gets without buying premium
    void MarkClaimed(const BattlePassEntry& entry);

private:
    std::string& ClaimMarks(bool premium) const;

    const BattlePassThemeSettings& _theme;
    BattlePassSeasonData& _season;
    const UnlockedTiers _reach;
    const bool _hasVizeDozid;
};
