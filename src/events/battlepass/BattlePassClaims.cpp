#include "events/battlepass/BattlePassClaims.h"

#include <algorithm>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveHolds.h"
#include "engine/base/format.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassService.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"

bool BattlePassClaims::PayWhatIsDue(Callback<> afterwards) { return Pay(_pass->Ladder(), afterwards); }

bool BattlePassClaims::PayLateTiers() {
    _pass->SaveData().HasLatePoints = false;
    return Pay(_pass->LadderOfSeasonBefore());
}

bool BattlePassClaims::ClaimTier(int tier, bool premium, Callback<> afterwards) {
    if (!_pass->SaveData().BattlePassStarted) return false;
    const auto isMeant = [&](const BattlePassEntry& entry) {
        return !entry.IsBonusEntry && entry.TierIndex == tier && entry.IsPremiumEntry == premium;
    };
    if (!Pay(_pass->Ladder(), afterwards, isMeant)) return false;
    publish(BattlePassTierClaimedEvent());
    return true;
}

bool BattlePassClaims::ClaimBonus(Callback<> afterwards) {
    if (!_pass->SaveData().BattlePassStarted || !_pass->SaveData().IsPremium) return false;
    return Pay(_pass->Ladder(), afterwards, [](const BattlePassEntry& entry) { return entry.IsBonusEntry; });
}

bool BattlePassClaims::ClaimAllAndEnd() {
    if (_pass->BattlePassState() != BattlePassStates::Claim || !_pass->SaveData().IsPremium) return false;
    const OneSave save("BattlePassClaimAll");
    const bool hasPaid = Pay(_pass->Ladder());
    _pass->EndEvent();
    return hasPaid;
}

bool BattlePassClaims::Pay(BattlePassLadder ladder, Callback<> afterwards,
                           FunctionRef<bool(const BattlePassEntry&)> isMeant) {
    std::vector<BattlePassEntry> entries = ladder.WhatIsDue();
    if (isMeant) std::erase_if(entries, [&](const BattlePassEntry& entry) { return !isMeant(entry); });
    if (entries.empty()) return false;
    // The results are worked out before any tier is marked as claimed, so that a reward that cannot be given costs the
    // player no tier.
    RewardResultsList results;
    for (const BattlePassEntry& entry : entries) {
        for (const RewardHolder& reward : entry.EntryRewards) {
            for (auto& each : _rewardGrantingService->GetRewardResults(
                     reward.RewardData, {.gridVector = GridVector::Null, .allowScaling = true}))
                results.push_back(std::move(each));
        }
    }
    {
        const OneSave save("BattlePassClaim");
        for (const BattlePassEntry& entry : entries) ladder.MarkClaimed(entry);
        for (const auto& each : results) {
            _rewardGrantingService->PublishReward(*each, {.rewardReceivedFrom = RewardReceivedFrom::FromBattlePass,
                                                          .ignoreVisuals = true,
                                                          .forceMainGame = true});
        }
    }
    const BattlePassThemeSettings& theme = ladder.Theme();
    const bool premiumLook = std::ranges::any_of(entries, &BattlePassEntry::IsPremiumEntry);
    for (const BattlePassEntry& entry : entries) SendClaimAnalytics(entry, theme.BattlePassThemeId);

    publish(UIShowMultiRewardPopupEvent{
        .AllResults = HaulResults::Of(std::move(results)),
        .ForceMainGame = true,
        .SourceName = theme.DisplayName,
        .SourceIcon = theme.EventIcon,
        .OnFinished = afterwards,
        .BackgroundSpriteOverride = premiumLook ? theme.PremiumBackgroundSpriteId : theme.FreeBackgroundSpriteId,
        .GradientOverride = premiumLook ? theme.RewardsBottomGradientPremium : theme.RewardsBottomGradientFree});
    publish(BattlePassItemsUpdated());
    return true;
}

ClaimAnalyticEvent BattlePassClaims::ClaimReport(const std::string& theme, std::string_view detail,
                                                 std::initializer_list<Json::Member> subject) const {
    ClaimAnalyticEvent claim{.ClaimSource = format("BattlePass|{}|{}", theme, detail), .Rewards = Json::object()};
    claim.ClaimSourceParameters.set("featureID", "BattlePass");
    claim.ClaimSourceParameters.set("featureMap", _playerLevels->CurrentMainLevelId());
    for (const auto& [key, value] : subject) claim.ClaimSourceParameters.set(key, value);
    claim.ClaimSourceParameters.set("theme", theme);
    return claim;
}

void BattlePassClaims::SendClaimAnalytics(const BattlePassEntry& entry, const std::string& theme) const {
    const char* kind = entry.IsBonusEntry ? "Bonus" : entry.IsPremiumEntry ? "Premium" : "Free";
    ClaimAnalyticEvent claim = ClaimReport(theme, format("{}|{}", kind, entry.TierIndex),
                                           {{"sequence", std::to_string(entry.TierIndex)}, {"rewardType", kind}});
    for (const RewardHolder& reward : entry.EntryRewards) {
        claim.Rewards.set(format("r{}", claim.Rewards.size() + 1),
                          reward.RewardData->GetRewardAnalytics(_playerLevels->CurrentLevelIndex()));
    }
    publish(claim);
}
