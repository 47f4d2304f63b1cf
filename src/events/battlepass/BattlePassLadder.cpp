#include "events/battlepass/BattlePassLadder.h"

#include <algorithm>

#include "core/save/data/BattlePassSaveData.h"

BattlePassLadder::BattlePassLadder(const BattlePassThemeSettings& theme, BattlePassSaveData& pass, double points)
    : _theme(theme), _pass(pass), _reach(theme.GetUnlockedTiers(points)) {}

std::string& BattlePassLadder::ClaimMarks(bool premium) const {
    return premium ? _pass.ClaimedPremiumRewardsStr : _pass.ClaimedRewardsStr;
}

void BattlePassLadder::MarkClaimed(const BattlePassEntry& entry) {
    if (entry.IsBonusEntry) {
        _pass.ClaimedBonusRewards = entry.TierIndex + 1;
        return;
    }
    std::string& marks = ClaimMarks(entry.IsPremiumEntry);
    const auto place = size_t(entry.TierIndex);
    if (marks.size() <= place) marks.resize(place + 1, '0');
    marks[place] = '1';
}

bool BattlePassLadder::IsRewardClaimed(int tier, bool premium) const {
    const std::string& marks = ClaimMarks(premium);
    return size_t(tier) < marks.size() && marks[size_t(tier)] == '1';
}

// Bonus stages count for a free pass too: its badge calls the player to what premium would pay.
bool BattlePassLadder::HasUnclaimedRewards(bool ignorePremiumStatus) const {
    const auto hasOpenTiers = [&](bool premium) {
        return std::ranges::count(ClaimMarks(premium), '1') < _reach.UnlockedTierCount;
    };
    return _pass.ClaimedBonusRewards < _reach.BonusStageCount || hasOpenTiers(false) ||
           (hasOpenTiers(true) && (_pass.IsPremium || ignorePremiumStatus));
}

std::vector<BattlePassEntry> BattlePassLadder::GetAllUnclaimedTiersAndRewards() const {
    std::vector<BattlePassEntry> entries;
    for (int tier = 0; tier < _reach.UnlockedTierCount; ++tier) {
        const BattlePassTierConfig& rewards = _theme.Tier(tier);
        if (!IsRewardClaimed(tier, false)) entries.push_back({false, false, tier, {rewards.FreeReward}});
        if (_pass.IsPremium && !IsRewardClaimed(tier, true))
            entries.push_back({true, false, tier, rewards.PremiumRewards});
    }
    for (int stage = std::max(_pass.ClaimedBonusRewards, 0); stage < _reach.BonusStageCount; ++stage)
        entries.push_back({true, true, stage, _theme.BonusRewards});
    return entries;
}
