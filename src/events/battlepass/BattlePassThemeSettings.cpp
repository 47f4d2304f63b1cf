#include "events/battlepass/BattlePassThemeSettings.h"

#include <algorithm>

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "rewards/kinds/RewardKind.h"
#include "shop/purchases/IAPData.h"

CONTENT(BattlePassThemeSettings, BattlePassThemeId, DisplayName, FreeTier, Tiers, BonusRewards, BonusRequiredPoints,
        PremiumIAPData, PremiumLastChanceIAPData, PremiumDiscountIAPData, CurrencyThresholds, TopGradient,
        MiddleGradient, RewardsBottomGradientPremium, RewardsBottomGradientFree, HudButtonImpactFxColour,
        TitleFontMaterial, FreeFontMaterial, EventIcon, EventIconNoOutline, MainBanner, DarediriShowcase, HeroArt,
        FooterBackground, FreePassBanner, DefaultTierIcon, FreeRewardFrame, UnlimitedTiersPromoImage,
        FreeBackgroundSpriteId, PremiumBackgroundSpriteId, InfoBreakObstaclesSpriteId, InfoCollectJubbleSpriteId,
        InfoClaimRewardsSpriteId, Points3DPrefab)

// More than any player earns. Limits the count if a corrupt save or a debug command sets a huge number of points.
static constexpr double MostBonusStages = 1000;

float UnlockedTiers::ShareOfStep(double points) const {
    return clamp(float(points - StepStartPoints) / float(StepEndPoints - StepStartPoints), 0.f, 1.f);
}

const BattlePassTierConfig& BattlePassThemeSettings::Tier(int tier) const {
    if (tier < 0 || tier > LastTier()) throw Error("'{}' has no tier {}", BattlePassThemeId, tier);
    return tier == 0 ? FreeTier : Tiers[size_t(tier - 1)];
}

int BattlePassThemeSettings::GetTierRequiredPoints(int step) const {
    const int tier = std::min(step, LastTier());
    return (tier > 0 ? Tier(tier).RequiredPointsCumulative : 0) + (step - tier) * BonusRequiredPoints;
}

UnlockedTiers BattlePassThemeSettings::GetUnlockedTiers(double points) const {
    UnlockedTiers reach;
    while (reach.UnlockedTierCount <= LastTier() && GetTierRequiredPoints(reach.UnlockedTierCount) <= points)
        ++reach.UnlockedTierCount;
    if (reach.UnlockedTierCount > LastTier()) {
        const double beyond = points - GetTierRequiredPoints(LastTier());
        reach.BonusStageCount = int(clamp(beyond / BonusRequiredPoints, 0.0, MostBonusStages));
    }
    reach.StepStartPoints = GetTierRequiredPoints(reach.Steps() - 1);
    reach.StepEndPoints = GetTierRequiredPoints(reach.Steps());
    return reach;
}

float BattlePassThemeSettings::PlaceOf(double points) const {
    const UnlockedTiers reach = GetUnlockedTiers(points);
    return float(reach.Steps() - 1) + std::min(reach.ShareOfStep(points), 0.999f);  // stays below the next tier
}

static bool PaysVizeDozid(const BattlePassTierConfig& tier) {
    return std::ranges::count(tier.PremiumRewards, RewardTypes::VizeDozid, &RewardHolder::RewardType) > 0;
}

static bool FillsACell(const std::vector<RewardHolder>& rewards) {
    return !rewards.empty() && rewards.size() <= BattlePassTierConfig::MostRewards &&
           std::ranges::all_of(rewards, RewardKind::CanGive);
}

// Returns whether the product is set up correctly for selling the premium pass. It must be consumable, because the pass
// is sold again in each season. It must also skip the reward screen, which has nothing to show for it.
static bool SellsThePass(const IAPData* product) {
    return product && product->Is(ProductType::Consumable) &&
           product->RewardGrantingType == RewardGrantingTypes::DirectNoVisuals &&
           product->Gives(RewardTypes::PremiumBattlePass);
}

void BattlePassThemeSettings::Loaded(const Json& json, FieldReader& reader) {
    if (Tiers.empty() || BonusRequiredPoints < 1) reader.error(json, "it needs Tiers and BonusRequiredPoints");
    for (int tier = 0; tier <= LastTier(); ++tier) {
        if (tier > 0 && GetTierRequiredPoints(tier) <= GetTierRequiredPoints(tier - 1))
            reader.error(json, format("tier {} must need more points than the one before", tier));
        if (!RewardKind::CanGive(Tier(tier).FreeReward) || !FillsACell(Tier(tier).PremiumRewards))
            reader.error(json, format("tier {} needs one free and up to three premium rewards", tier));
        if (PaysVizeDozid(Tier(tier)) && !FillsACell(Tier(tier).BeforeVizeDozid))
            reader.error(json, format("tier {} needs up to three rewards BeforeVizeDozid", tier));
    }
    if (!FillsACell(BonusRewards)) reader.error(json, "it needs up to three BonusRewards");
    for (const auto& product : {PremiumIAPData, PremiumLastChanceIAPData, PremiumDiscountIAPData}) {
        if (!SellsThePass(product.get()))
            reader.error(json, "its three products must be consumable, and grant PremiumBattlePass as DirectNoVisuals");
    }
    for (const BattlePassPointThreshold& threshold : CurrencyThresholds) {
        if (!threshold.obstacleLevelPointValues) reader.error(json, "a threshold needs its obstacleLevelPointValues");
    }
    if (!Points3DPrefab.IsSet()) reader.error(json, "it needs a Points3DPrefab");
}
