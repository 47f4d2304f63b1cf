#include "events/battlepass/BattlePassRewardStatus.h"

#include <algorithm>
#include <functional>

#include "core/save/data/BattlePassSaveData.h"

BattlePassRewardStatus::BattlePassRewardStatus(const BattlePassThemeSettings& theme, BattlePassSeasonData& season,
                                               double points, bool hasVizeDozid)
    : _theme(theme), _season(season), _reach(theme.GetUnlockedTiers(points)), _hasVizeDozid(hasVizeDozid) {}

const std::vector<RewardHolder>& BattlePassRewardStatus::PremiumRewards(int step) const {
    if (step > _theme.LastTier()) return _theme.BonusRewards;
    const BattlePassTierConfig& tier = _theme.Tier(step);
    return _hasVizeDozid || tier.BeforeVizeDozid.empty() ? tier.PremiumRewards : tier.BeforeVizeDozid;
}

std::string& BattlePassRewardStatus::ClaimMarks(bool premium) const {
    return premium ? _season.ClaimedPremiumRewardsStr : _season.ClaimedRewardsStr;
}

void BattlePassRewardStatus::MarkClaimed(const UnclaimedTier& reached) {
    if (reached.IsBonus) {
        _season.ClaimedBonusRewards = reached.TierIndex + 1;
        return;
    }
    std::string& marks = ClaimMarks(reached.IsPremium);
    const auto place = size_t(reached.TierIndex);
    if (marks.size() <= place) marks.resize(place + 1, '0');
    marks[place] = '1';
}

bool BattlePassRewardStatus::IsRewardClaimed(int tier, bool premium) const {
    const std::string& marks = ClaimMarks(premium);
    return size_t(tier) < marks.size() && marks[size_t(tier)] == '1';
}

// Bonus stages also count for a free pass, so that its badge advertises the premium rewards.
bool BattlePassRewardStatus::HasUnclaimedRewards(bool ignorePremiumStatus) const {
    const auto hasOpenTiers = [&](bool premium) {
        return std::ranges::count(ClaimMarks(premium), '1') < _reach.UnlockedTierCount;
    };
    return _season.ClaimedBonusRewards < _reach.BonusStageCount || hasOpenTiers(false) ||
           (hasOpenTiers(true) && (_season.IsPremium || ignorePremiumStatus));
}

std::vector<UnclaimedTier> BattlePassRewardStatus::GetAllUnclaimedTiersAndRewards() const {
    std::vector<UnclaimedTier> unclaimed;
    for (int tier = 0; tier < _reach.UnlockedTierCount; ++tier) {
        if (!IsRewardClaimed(tier, false)) unclaimed.push_back({false, false, tier, {_theme.Tier(tier).FreeReward}});
        if (_season.IsPremium && !IsRewardClaimed(tier, true))
            unclaimed.push_back({true, false, tier, PremiumRewards(tier)});
    }
    for (int stage = std::max(_season.ClaimedBonusRewards, 0); stage < _reach.BonusStageCount; ++stage)
        unclaimed.push_back({true, true, stage, _theme.BonusRewards});
    return unclaimed;
}

std::vector<UnclaimedTier> BattlePassRewardStatus::WhatIsDue() const {
    std::vector<UnclaimedTier> unclaimed = GetAllUnclaimedTiersAndRewards();
    if (!_season.IsPremium) std::erase_if(unclaimed, std::mem_fn(&UnclaimedTier::IsPremium));
    return unclaimed;
}
