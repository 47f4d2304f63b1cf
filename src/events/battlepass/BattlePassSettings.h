#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "core/time/DateTime.h"

// A season in the calendar: when it begins and ends, and after how many hours it comes again.
struct BattlePassScheduleItem {
    std::string EventThemeID;
    DateTime StartTime, EndTime;
    int repeatEveryHours = 0;
    FIELDS(EventThemeID, StartTime, EndTime, repeatEveryHours)
};

// When the seasons of the battle pass run, and the times that all of them share.
struct BattlePassSettings : AssetObject {
    std::vector<BattlePassScheduleItem> ScheduleItems;                          // where two overlap, the first counts
    int DareDiriCooldownDuration = 600, DareDiriReducedCooldownDuration = 300;  // seconds
    int AutoShowCooldownSeconds = 600;
    bool AutoShowOnRankUp = true;
    std::string DarediriRewardItemSprite;
    bool AllowGoldenDareDiriInLTE = true;
    float BattlePassOfferNormalizedTime = 0.5f;  // the share of a season after which premium is offered for less
    float BattlePassOfferDurationSeconds = 0.5f;
    int FreeTiersPerOffer = 5;  // 5: premium is offered after the claim of tier 4, of tier 9 …
    // When less time is left in the season, premium is only sold to players who have reached more than the free tier.
    int LeastMinutesOfPremium = 15;
    float PointsRoundedTo = 5;  // an obstacle's points are rounded up to a multiple of this
    int MostPointPickups = 5;   // the most pickups that lie in a level; further points join them

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// By how much a campaign multiplies the points of the battle pass.
struct BattlePassLTESettings : AssetObject, IDynamicConfig {
    float LTEPointGainMultiplier = 1;
    Asset<ValueDefinition> TownPointGainMultiplier;  // by level

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
