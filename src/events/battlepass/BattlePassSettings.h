#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "core/time/DateTime.h"

// A season in the calendar: its theme, its start and end, and after how many hours it repeats (0: never).
struct BattlePassScheduleItem {
    std::string EventThemeID;
    DateTime StartTime, EndTime;
    int repeatEveryHours = 0;
    FIELDS(EventThemeID, StartTime, EndTime, repeatEveryHours)
};

// The season calendar of the battle pass, and the settings that all seasons share.
struct BattlePassSettings : AssetObject {
    std::vector<BattlePassScheduleItem> ScheduleItems;  // if two overlap, the first in the list wins
    int DareDiriCooldownDuration = 600, DareDiriReducedCooldownDuration = 300;  // seconds
    int AutoShowCooldownSeconds = 600;
    bool AutoShowOnRankUp = true;
    std::string DarediriRewardItemSprite;
    bool AllowGoldenDareDiriInLTE = true;
    float BattlePassOfferNormalizedTime = 0.5f;  // the discount starts after this fraction of the season
    float BattlePassOfferDurationSeconds = 0.5f;
    int FreeTiersPerOffer = 5;  // if 5, premium is offered after the player claims tier 4, 9, 14 …
    // Once the season has fewer minutes left than this, premium is only sold to players who have unlocked more than the
    // free tier.
    int LeastMinutesOfPremium = 15;
    float PointsRoundedTo = 5;  // an obstacle's points are rounded up to a multiple of this
    int MostPointPickups = 5;   // maximum number of point pickups in a level; further points are added to them

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// Multipliers for battle pass points, separate for each campaign.
struct BattlePassLTESettings : AssetObject, IDynamicConfig {
    float LTEPointGainMultiplier = 1;
    Asset<ValueDefinition> TownPointGainMultiplier;  // the multiplier for each level

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
