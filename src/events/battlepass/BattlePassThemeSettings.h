#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "core/text/LocID.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"
#include "rewards/api/RewardData.h"

struct IAPData;

struct BattlePassTierConfig {
    static constexpr size_t MostRewards = 3;  // how many rewards fit into a cell

    RewardHolder FreeReward;
    std::vector<RewardHolder> PremiumRewards;
    std::vector<RewardHolder> BeforeVizeDozid;  // replaces PremiumRewards until the king (Vize Dozid) is unlocked
    int RequiredPointsCumulative = 0;
    FIELDS(FreeReward, PremiumRewards, BeforeVizeDozid, RequiredPointsCumulative)
};

// An obstacle drops points when its health falls to this share.
struct BattlePassPointThreshold {
    float thresholdAmount = 0;
    Asset<ValueDefinition> obstacleLevelPointValues;
    FIELDS(thresholdAmount, obstacleLevelPointValues)
};

// How far a number of points reaches on the ladder, whose steps are the tiers and then the bonus stages.
struct UnlockedTiers {
    int UnlockedTierCount = 1;  // includes the free tier
    int BonusStageCount = 0;
    int StepStartPoints = 0, StepEndPoints = 1;  // the points at which the current step begins and ends

    // How many steps are reached, which is also the number of the step that is being earned.
    int Steps() const { return UnlockedTierCount + BonusStageCount; }
    float ShareOfStep(double points) const;
    friend bool operator==(const UnlockedTiers&, const UnlockedTiers&) = default;
};

// One season of the battle pass: its tiers, its products and its look. The calendar names it by its id.
struct BattlePassThemeSettings : AssetObject, IDynamicConfig {
    std::string BattlePassThemeId;
    LocID DisplayName;

    BattlePassTierConfig FreeTier;  // tier 0
    std::vector<BattlePassTierConfig> Tiers;
    std::vector<RewardHolder> BonusRewards;  // what each bonus stage pays an owner of premium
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
    const BattlePassTierConfig& Tier(int tier) const;  // throws beyond the last tier
    int GetTierRequiredPoints(int step) const;         // `step` may also be a bonus stage
    UnlockedTiers GetUnlockedTiers(double points) const;
    float PlaceOf(double points) const;  // the place on the ladder; 2.5 is half-way from tier 2 to tier 3

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
