#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "core/time/DateTime.h"

// A season: its first and its last moment.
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
    int FreeTiersPerOffer = 5;  // after each so many claimed ones, premium is offered
    // When the season ends sooner, premium is only sold to who has reached some of its prizes.
    int LeastMinutesOfPremium = 15;
    float PointsRoundedTo = 5;  // upwards, what an obstacle drops
    int MostPointPickups = 5;   // that lie in a level; further points join them

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// How many of the pass's points a campaign pays.
struct BattlePassLTESettings : AssetObject, IDynamicConfig {
    float LTEPointGainMultiplier = 1;
    Asset<ValueDefinition> TownPointGainMultiplier;  // by level

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
