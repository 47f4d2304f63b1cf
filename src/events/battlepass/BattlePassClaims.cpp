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

static std::vector<BattlePassEntry> FreeTiers(const BattlePassLadder& ladder) {
    std::vector<BattlePassEntry> entries = ladder.GetAllUnclaimedTiersAndRewards();
    std::erase_if(entries, &BattlePassEntry::IsPremiumEntry);
    return entries;
}

bool BattlePassClaims::PayFreeTiers(Callback<> afterwards) {
    const BattlePassLadder ladder = _pass->Ladder();
    return Pay(ladder, FreeTiers(ladder), false, afterwards);
}

bool BattlePassClaims::PayLateTiers() {
    _pass->SaveData().HasLatePoints = false;
    const BattlePassLadder ladder = _pass->LadderOfSeasonBefore();
    const bool isPremium = _pass->SaveData().SeasonBefore.IsPremium;
    return Pay(ladder, isPremium ? ladder.GetAllUnclaimedTiersAndRewards() : FreeTiers(ladder), isPremium, {});
}

bool BattlePassClaims::ClaimTier(int tier, bool premium, Callback<> afterwards) {
    if (!_pass->SaveData().BattlePassStarted) return false;
    std::vector<BattlePassEntry> entries = _pass->Ladder().GetAllUnclaimedTiersAndRewards();
    std::erase_if(entries, [&](const BattlePassEntry& entry) {
        return entry.IsBonusEntry || entry.TierIndex != tier || entry.IsPremiumEntry != premium;
    });
    if (!Pay(_pass->Ladder(), entries, premium, afterwards)) return false;
    publish(BattlePassTierClaimedEvent());
    return true;
}

bool BattlePassClaims::ClaimBonus(Callback<> afterwards) {
    if (!_pass->SaveData().BattlePassStarted || !_pass->SaveData().IsPremium) return false;
    std::vector<BattlePassEntry> entries = _pass->Ladder().GetAllUnclaimedTiersAndRewards();
    std::erase_if(entries, [](const BattlePassEntry& entry) { return !entry.IsBonusEntry; });
    return Pay(_pass->Ladder(), entries, true, afterwards);
}

bool BattlePassClaims::ClaimAllAndEnd() {
    if (_pass->BattlePassState() != BattlePassStates::Claim || !_pass->SaveData().IsPremium) return false;
    const OneSave save("BattlePassClaimAll");
    const BattlePassLadder ladder = _pass->Ladder();
    const bool hasPaid = Pay(ladder, ladder.GetAllUnclaimedTiersAndRewards(), true, {});
    _pass->EndEvent();
    return hasPaid;
}

bool BattlePassClaims::Pay(BattlePassLadder ladder, const std::vector<BattlePassEntry>& entries, bool premiumLook,
                           Callback<> afterwards) {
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
        for (const BattlePassEntry& entry : entries) ladder.MarkClaimed(entry);
        for (const auto& each : results) {
            _rewardGrantingService->PublishReward(*each, {.rewardReceivedFrom = RewardReceivedFrom::FromBattlePass,
                                                          .ignoreVisuals = true,
                                                          .forceMainGame = true});
        }
    }
    const BattlePassThemeSettings& theme = ladder.Theme();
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
