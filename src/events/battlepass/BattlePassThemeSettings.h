#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "core/text/LocID.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"
#include "rewards/api/RewardData.h"

struct IAPData;

struct BattlePassTierConfig {
    static constexpr size_t MostRewards = 3;  // that a cell has room for

    RewardHolder FreeReward;
    std::vector<RewardHolder> PremiumRewards;
    std::vector<RewardHolder> BeforeVizeDozid;  // in place of hours with him, until the player has met him
    int RequiredPointsCumulative = 0;
    FIELDS(FreeReward, PremiumRewards, BeforeVizeDozid, RequiredPointsCumulative)
};

// An obstacle drops points when its health falls to this share.
struct BattlePassPointThreshold {
    float thresholdAmount = 0;
    Asset<ValueDefinition> obstacleLevelPointValues;
    FIELDS(thresholdAmount, obstacleLevelPointValues)
};

// How far some points reach. Tiers and the bonus stages after them are the steps of one ladder.
struct UnlockedTiers {
    int UnlockedTierCount = 1;  // with the free tier
    int BonusStageCount = 0;
    int StepStartPoints = 0, StepEndPoints = 1;  // of the step that is being earned

    int Steps() const { return UnlockedTierCount + BonusStageCount; }  // also the number of the one being earned
    float ShareOfStep(double points) const;
    friend bool operator==(const UnlockedTiers&, const UnlockedTiers&) = default;
};

// One season of the battle pass: its tiers, its products and its look. Its id names it among the settings.
struct BattlePassThemeSettings : AssetObject, IDynamicConfig {
    std::string BattlePassThemeId;
    LocID DisplayName;

    BattlePassTierConfig FreeTier;  // tier 0
    std::vector<BattlePassTierConfig> Tiers;
    std::vector<RewardHolder> BonusRewards;  // of every stage after the last tier, for premium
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
    const BattlePassTierConfig& Tier(int tier) const;  // throws beyond the last
    int GetTierRequiredPoints(int step) const;         // also of bonus stages
    UnlockedTiers GetUnlockedTiers(double points) const;
    float PlaceOf(double points) const;  // on the ladder: 2.5 is half-way from tier 2 to tier 3

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
