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

bool BattlePassClaims::PayFreeTiers(Callback<> afterwards) {
    std::vector<BattlePassEntry> entries = _pass->Ladder().GetAllUnclaimedTiersAndRewards();
    std::erase_if(entries, &BattlePassEntry::IsPremiumEntry);
    return Pay(entries, false, afterwards);
}

bool BattlePassClaims::ClaimTier(int tier, bool premium, Callback<> afterwards) {
    if (!_pass->SaveData().BattlePassStarted) return false;
    std::vector<BattlePassEntry> entries = _pass->Ladder().GetAllUnclaimedTiersAndRewards();
    std::erase_if(entries, [&](const BattlePassEntry& entry) {
        return entry.IsBonusEntry || entry.TierIndex != tier || entry.IsPremiumEntry != premium;
    });
    if (!Pay(entries, premium, afterwards)) return false;
    publish(BattlePassTierClaimedEvent());
    return true;
}

bool BattlePassClaims::ClaimBonus(Callback<> afterwards) {
    if (!_pass->SaveData().BattlePassStarted || !_pass->SaveData().IsPremium) return false;
    std::vector<BattlePassEntry> entries = _pass->Ladder().GetAllUnclaimedTiersAndRewards();
    std::erase_if(entries, [](const BattlePassEntry& entry) { return !entry.IsBonusEntry; });
    return Pay(entries, true, afterwards);
}

bool BattlePassClaims::ClaimAllAndEnd() {
    if (_pass->BattlePassState() != BattlePassStates::Claim || !_pass->SaveData().IsPremium) return false;
    const OneSave save("BattlePassClaimAll");
    const bool hasPaid = Pay(_pass->Ladder().GetAllUnclaimedTiersAndRewards(), true, {});
    _pass->EndEvent();
    return hasPaid;
}

bool BattlePassClaims::Pay(const std::vector<BattlePassEntry>& entries, bool premiumLook, Callback<> afterwards) {
    if (entries.empty()) return false;
    RewardResultsList results;  // all of them first: a reward that cannot be given costs the player no tier
    for (const BattlePassEntry& entry : entries) {
        for (const RewardHolder& reward : entry.EntryRewards) {
            for (auto& each : _rewardGrantingService->GetRewardResults(
                     reward.RewardData, {.gridVector = GridVector::Null, .allowScaling = true}))
                results.push_back(std::move(each));
        }
    }
    {
        const OneSave save("BattlePassClaim");
        for (const BattlePassEntry& entry : entries) _pass->Ladder().MarkClaimed(entry);
        for (const auto& each : results) {
            _rewardGrantingService->PublishReward(*each, {.rewardReceivedFrom = RewardReceivedFrom::FromBattlePass,
                                                          .ignoreVisuals = true,
                                                          .forceMainGame = true});
        }
    }
    for (const BattlePassEntry& entry : entries) SendClaimAnalytics(entry);

    const BattlePassThemeSettings& theme = _pass->Theme();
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

ClaimAnalyticEvent BattlePassClaims::ClaimReport(std::string_view detail,
                                                 std::initializer_list<Json::Member> subject) const {
    const std::string& theme = _pass->SaveData().BattlePassTheme;
    ClaimAnalyticEvent claim{.ClaimSource = format("BattlePass|{}|{}", theme, detail), .Rewards = Json::object()};
    claim.ClaimSourceParameters.set("featureID", "BattlePass");
    claim.ClaimSourceParameters.set("featureMap", _playerLevels->CurrentMainLevelId());
    for (const auto& [key, value] : subject) claim.ClaimSourceParameters.set(key, value);
    claim.ClaimSourceParameters.set("theme", theme);
    return claim;
}

void BattlePassClaims::SendClaimAnalytics(const BattlePassEntry& entry) const {
    const char* kind = entry.IsBonusEntry ? "Bonus" : entry.IsPremiumEntry ? "Premium" : "Free";
    ClaimAnalyticEvent claim = ClaimReport(format("{}|{}", kind, entry.TierIndex),
                                           {{"sequence", std::to_string(entry.TierIndex)}, {"rewardType", kind}});
    for (const RewardHolder& reward : entry.EntryRewards) {
        claim.Rewards.set(format("r{}", claim.Rewards.size() + 1),
                          reward.RewardData->GetRewardAnalytics(_playerLevels->CurrentLevelIndex()));
    }
    publish(claim);
}
