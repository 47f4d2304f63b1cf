// The ladder of the battle pass: what is reached, what is claimed, and paying it.
#include <algorithm>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "engine/base/format.h"
#include "events/battlepass/BattlePassService.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"

double BattlePassService::BattlePassCurrency() const {
    return _playerDataService->GetCurrency(CurrencyTypes::BattlePassPoints);
}

UnlockedTiers BattlePassService::GetUnlockedTiers(double points) const {
    return Theme().GetUnlockedTiers(points < 0 ? BattlePassCurrency() : points);
}

int BattlePassService::GetUnlockedBonusStages() const {
    return _saveData->BattlePassStarted ? GetUnlockedTiers().BonusStageCount : 0;
}

std::vector<RewardHolder> BattlePassService::GetRewards(int tier, bool premium) const {
    const BattlePassTierConfig& rewards = Theme().Tier(tier);
    return premium ? rewards.PremiumRewards : std::vector{rewards.FreeReward};
}

static std::string& ClaimMarks(BattlePassSaveData& pass, bool premium) {
    return premium ? pass.ClaimedPremiumRewardsStr : pass.ClaimedRewardsStr;
}

static void MarkClaimed(BattlePassSaveData& pass, const BattlePassEntry& entry) {
    if (entry.IsBonusEntry) {
        pass.ClaimedBonusRewards = entry.TierIndex + 1;
        return;
    }
    std::string& marks = ClaimMarks(pass, entry.IsPremiumEntry);
    const auto place = size_t(entry.TierIndex);
    if (marks.size() <= place) marks.resize(place + 1, '0');
    marks[place] = '1';
}

bool BattlePassService::IsRewardClaimed(int tier, bool premium) const {
    const std::string& marks = ClaimMarks(*_saveData, premium);
    return size_t(tier) < marks.size() && marks[size_t(tier)] == '1';
}

// Bonus stages count for a free pass too: its badge calls the player to what premium would pay.
bool BattlePassService::HasUnclaimedRewards(bool ignorePremiumStatus) const {
    const UnlockedTiers reach = GetUnlockedTiers();
    const auto hasOpenTiers = [&](bool premium) {
        return std::ranges::count(ClaimMarks(*_saveData, premium), '1') < reach.UnlockedTierCount;
    };
    return _saveData->ClaimedBonusRewards < reach.BonusStageCount || hasOpenTiers(false) ||
           (hasOpenTiers(true) && (_saveData->IsPremium || ignorePremiumStatus));
}

std::vector<BattlePassEntry> BattlePassService::GetAllUnclaimedTiersAndRewards() const {
    const UnlockedTiers reach = GetUnlockedTiers();
    std::vector<BattlePassEntry> entries;
    for (int tier = 0; tier < reach.UnlockedTierCount; ++tier) {
        if (!IsRewardClaimed(tier, false)) entries.push_back({false, false, tier, GetRewards(tier, false)});
        if (_saveData->IsPremium && !IsRewardClaimed(tier, true))
            entries.push_back({true, false, tier, GetRewards(tier, true)});
    }
    for (int stage = std::max(_saveData->ClaimedBonusRewards, 0); stage < reach.BonusStageCount; ++stage)
        entries.push_back({true, true, stage, Theme().BonusRewards});
    return entries;
}

bool BattlePassService::ClaimTier(int tier, bool premium, Callback<> afterwards) {
    if (!_saveData->BattlePassStarted) return false;
    std::vector<BattlePassEntry> entries = GetAllUnclaimedTiersAndRewards();
    std::erase_if(entries, [&](const BattlePassEntry& entry) {
        return entry.IsBonusEntry || entry.TierIndex != tier || entry.IsPremiumEntry != premium;
    });
    return Pay(entries, premium, afterwards);
}

bool BattlePassService::ClaimBonus(Callback<> afterwards) {
    if (!_saveData->BattlePassStarted || !_saveData->IsPremium) return false;
    std::vector<BattlePassEntry> entries = GetAllUnclaimedTiersAndRewards();
    std::erase_if(entries, [](const BattlePassEntry& entry) { return !entry.IsBonusEntry; });
    return Pay(entries, true, afterwards);
}

bool BattlePassService::ClaimAllAndEnd() {
    if (_state != BattlePassStates::Claim || !_saveData->IsPremium) return false;
    const OneSave save("BattlePassClaimAll");
    const bool hasPaid = Pay(GetAllUnclaimedTiersAndRewards(), true, {});
    EndEvent();
    return hasPaid;
}

bool BattlePassService::Pay(const std::vector<BattlePassEntry>& entries, bool premiumLook, Callback<> afterwards) {
    if (entries.empty()) return false;
    RewardResultsList results;  // all of them first: a reward that cannot be given costs the player no tier
    for (const BattlePassEntry& entry : entries) {
        for (const RewardHolder& reward : entry.EntryRewards) {
            for (auto& each : _rewardGrantingService->GetRewardResults(reward.RewardData, {.allowScaling = true}))
                results.push_back(std::move(each));
        }
    }
    {
        const OneSave save("BattlePassClaim");
        for (const BattlePassEntry& entry : entries) MarkClaimed(*_saveData, entry);
        for (const auto& each : results) {
            _rewardGrantingService->PublishReward(*each, {.rewardReceivedFrom = RewardReceivedFrom::FromBattlePass,
                                                          .ignoreVisuals = true,
                                                          .forceMainGame = true});
        }
    }
    for (const BattlePassEntry& entry : entries) SendClaimAnalytics(entry);

    const BattlePassThemeSettings& theme = Theme();
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = std::move(results),
        .ForceMainGame = true,
        .OnFinished = afterwards,
        .BackgroundSpriteOverride = premiumLook ? theme.PremiumBackgroundSpriteId : theme.FreeBackgroundSpriteId,
        .GradientOverride = premiumLook ? theme.RewardsBottomGradientPremium : theme.RewardsBottomGradientFree});
    publish(BattlePassItemsUpdated());
    return true;
}

ClaimAnalyticEvent BattlePassService::ClaimReport(std::string_view detail,
                                                  std::initializer_list<Json::Member> subject) const {
    ClaimAnalyticEvent claim{.ClaimSource = format("BattlePass|{}|{}", _saveData->BattlePassTheme, detail),
                             .Rewards = Json::object()};
    claim.ClaimSourceParameters.set("featureID", "BattlePass");
    claim.ClaimSourceParameters.set("featureMap", _playerDataService->CurrentMainLevelId());
    for (const auto& [key, value] : subject) claim.ClaimSourceParameters.set(key, value);
    claim.ClaimSourceParameters.set("theme", _saveData->BattlePassTheme);
    return claim;
}

void BattlePassService::SendClaimAnalytics(const BattlePassEntry& entry) const {
    const char* kind = entry.IsBonusEntry ? "Bonus" : entry.IsPremiumEntry ? "Premium" : "Free";
    ClaimAnalyticEvent claim = ClaimReport(format("{}|{}", kind, entry.TierIndex),
                                           {{"sequence", std::to_string(entry.TierIndex)}, {"rewardType", kind}});
    for (const RewardHolder& reward : entry.EntryRewards) {
        claim.Rewards.set(format("r{}", claim.Rewards.size() + 1),
                          reward.RewardData->GetRewardAnalytics(_playerDataService->CurrentLevelIndex()));
    }
    publish(claim);
}
