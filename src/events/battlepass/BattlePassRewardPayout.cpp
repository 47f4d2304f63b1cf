#include "events/battlepass/BattlePassRewardPayout.h"

#include <algorithm>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "engine/base/format.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassService.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"

bool BattlePassRewardPayout::PayWhatIsDue(Callback<> afterwards) { return Pay(_pass->RewardStatus(), afterwards); }

bool BattlePassRewardPayout::PayLateTiers() {
    _pass->SaveData().HasLatePoints = false;
    return Pay(_pass->PreviousSeasonRewardStatus());
}

bool BattlePassRewardPayout::ClaimTier(int tier, bool premium, Callback<> afterwards) {
    if (!_pass->SaveData().BattlePassStarted) return false;
    const auto isMeant = [&](const UnclaimedTier& reached) {
        return !reached.IsBonus && reached.TierIndex == tier && reached.IsPremium == premium;
    };
    if (!Pay(_pass->RewardStatus(), afterwards, isMeant)) return false;
    publish(BattlePassTierClaimedEvent());
    return true;
}

bool BattlePassRewardPayout::ClaimBonus(Callback<> afterwards) {
    if (!_pass->SaveData().BattlePassStarted || !_pass->SaveData().IsPremium) return false;
    return Pay(_pass->RewardStatus(), afterwards, [](const UnclaimedTier& reached) { return reached.IsBonus; });
}

bool BattlePassRewardPayout::ClaimAllAndEnd() {
    if (_pass->BattlePassState() != BattlePassStates::Claim || !_pass->SaveData().IsPremium) return false;
    const SaveTransaction save("BattlePassClaimAll");
    const bool hasPaid = Pay(_pass->RewardStatus());
    _pass->EndEvent();
    return hasPaid;
}

bool BattlePassRewardPayout::Pay(BattlePassRewardStatus status, Callback<> afterwards,
                                 FunctionRef<bool(const UnclaimedTier&)> isMeant) {
    std::vector<UnclaimedTier> due = status.WhatIsDue();
    if (isMeant) std::erase_if(due, [&](const UnclaimedTier& reached) { return !isMeant(reached); });
    if (due.empty()) return false;
    // Create all results before marking any tier as claimed, so that the tiers can still be claimed if this fails.
    RewardResultsList results;
    for (const UnclaimedTier& reached : due) {
        for (const RewardHolder& reward : reached.Rewards) {
            for (auto& each : _rewardGrantingService->GetRewardResults(
                     reward.RewardData, {.gridVector = GridVector::Null, .allowScaling = true}))
                results.push_back(std::move(each));
        }
    }
    {
        const SaveTransaction save("BattlePassClaim");
        for (const UnclaimedTier& reached : due) status.MarkClaimed(reached);
        for (const auto& each : results) {
            _rewardGrantingService->PublishReward(*each, {.rewardReceivedFrom = RewardReceivedFrom::FromBattlePass,
                                                          .ignoreVisuals = true,
                                                          .forceMainGame = true});
        }
    }
    const BattlePassThemeSettings& theme = status.Theme();
    const bool premiumLook = std::ranges::any_of(due, &UnclaimedTier::IsPremium);
    for (const UnclaimedTier& reached : due) SendClaimAnalytics(reached, theme.BattlePassThemeId);

    publish(UIShowMultiRewardPopupEvent{
        .AllResults = HaulResults::CombineMany(std::move(results)),
        .ForceMainGame = true,
        .SourceName = theme.DisplayName,
        .SourceIcon = theme.EventIcon,
        .OnFinished = afterwards,
        .BackgroundSpriteOverride = premiumLook ? theme.PremiumBackgroundSpriteId : theme.FreeBackgroundSpriteId,
        .GradientOverride = premiumLook ? theme.RewardsBottomGradientPremium : theme.RewardsBottomGradientFree});
    publish(BattlePassItemsUpdated());
    return true;
}

ClaimAnalyticEvent BattlePassRewardPayout::ClaimReport(const std::string& theme, std::string_view detail,
                                                       std::initializer_list<Json::Member> subject) const {
    ClaimAnalyticEvent claim{.ClaimSource = format("BattlePass|{}|{}", theme, detail), .Rewards = Json::object()};
    claim.ClaimSourceParameters.set("featureID", "BattlePass");
    claim.ClaimSourceParameters.set("featureMap", _campaignProgress->CurrentMainLevelId());
    for (const auto& [key, value] : subject) claim.ClaimSourceParameters.set(key, value);
    claim.ClaimSourceParameters.set("theme", theme);
    return claim;
}

void BattlePassRewardPayout::SendClaimAnalytics(const UnclaimedTier& reached, const std::string& theme) const {
    const char* kind = reached.IsBonus ? "Bonus" : reached.IsPremium ? "Premium" : "Free";
    ClaimAnalyticEvent claim = ClaimReport(theme, format("{}|{}", kind, reached.TierIndex),
                                           {{"sequence", std::to_string(reached.TierIndex)}, {"rewardType", kind}});
    for (const RewardHolder& reward : reached.Rewards) {
        claim.Rewards.set(format("r{}", claim.Rewards.size() + 1),
                          reward.RewardData->GetRewardAnalytics(_campaignProgress->CurrentLevelIndex()));
    }
    publish(claim);
}
