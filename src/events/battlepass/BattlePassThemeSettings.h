#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "core/text/LocID.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"
#include "rewards/api/RewardData.h"

struct IAPData;

struct BattlePassTierConfig {
    static constexpr size_t MostRewards = 3;  // how many rewards fit into a cell of the tier list

    RewardHolder FreeReward;
    std::vector<RewardHolder> PremiumRewards;
    std::vector<RewardHolder> BeforeVizeDozid;  // replaces PremiumRewards until the king (Vize Dozid) is unlocked
    int RequiredPointsCumulative = 0;
    FIELDS(FreeReward, PremiumRewards, BeforeVizeDozid, RequiredPointsCumulative)
};

// An obstacle drops points when its health falls to `thresholdAmount`, a fraction of its maximum health.
struct BattlePassPointThreshold {
    float thresholdAmount = 0;
    Asset<ValueDefinition> obstacleLevelPointValues;
    FIELDS(thresholdAmount, obstacleLevelPointValues)
};

// The tiers and bonus stages that a number of points unlocks. Both count as steps; the bonus stages follow the last
// tier.
struct UnlockedTiers {
    int UnlockedTierCount = 1;  // includes the free tier
    int BonusStageCount = 0;
    int StepStartPoints = 0, StepEndPoints = 1;  // the range of points that leads to the next step

    // Returns the number of unlocked steps. This is also the index of the next step, because the free tier has index 0.
    int Steps() const { return UnlockedTierCount + BonusStageCount; }
    float ShareOfStep(double points) const;
    friend bool operator==(const UnlockedTiers&, const UnlockedTiers&) = default;
};

// The theme of a battle pass season: its tiers, products and visuals. The calendar refers to it by its ID.
struct BattlePassThemeSettings : AssetObject, IDynamicConfig {
    std::string BattlePassThemeId;
    LocID DisplayName;

    BattlePassTierConfig FreeTier;  // tier 0
    std::vector<BattlePassTierConfig> Tiers;
    std::vector<RewardHolder> BonusRewards;  // the rewards of each bonus stage, for premium only
    int BonusRequiredPoints = 1;
    Asset<IAPData> PremiumIAPData, PremiumLastChanceIAPData, PremiumDiscountIAPData;
    std::vector<BattlePassPointThreshold> CurrencyThresholds;

    Color TopGradient, MiddleGradient, RewardsBottomGradientPremium, RewardsBottomGradientFree, HudButtonImpactFxColour;
    std::string TitleFontMaterial, FreeFontMaterial;
    std::string EventIcon, EventIconNoOutline, MainBanner, DarediriShowcase, HeroArt, FooterBackground, FreePassBanner,
        DefaultTierIcon, FreeRewardFrame, UnlimitedTiersPromoImage, FreeBackgroundSpriteId, PremiumBackgroundSpriteId,
        InfoBreakObstaclesSpriteId, InfoCollectJubbleSpriteId, InfoClaimRewardsSpriteId;
    AssetReference Points3DPrefab;

    int LastTier() const { return int(Tiers.size()); }
    const BattlePassTierConfig& Tier(int tier) const;  // throws if there is no such tier
    int GetTierRequiredPoints(int step) const;         // steps beyond the last tier are bonus stages
    UnlockedTiers GetUnlockedTiers(double points) const;
    float PlaceOf(double points) const;  // the progress in steps; 2.5 is halfway from tier 2 to tier 3

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
