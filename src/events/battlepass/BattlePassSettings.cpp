#include "events/battlepass/BattlePassSettings.h"

#include "engine/base/format.h"

CONTENT(BattlePassSettings, ScheduleItems, DareDiriCooldownDuration, DareDiriReducedCooldownDuration,
        AutoShowCooldownSeconds, AutoShowOnRankUp, DarediriRewardItemSprite, AllowGoldenDareDiriInLTE,
        BattlePassOfferNormalizedTime, BattlePassOfferDurationSeconds, FreeTiersPerOffer, LeastMinutesOfPremium,
        PointsRoundedTo, MostPointPickups)
CONTENT(BattlePassLTESettings, LTEPointGainMultiplier, TownPointGainMultiplier)

void BattlePassSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const BattlePassScheduleItem& season : ScheduleItems) {
        const TimeSpan length = season.EndTime - season.StartTime;
        if (length.Ticks < 0) reader.error(json, format("'{}' ends before it begins", season.EventThemeID));
        if (season.repeatEveryHours > 0 && length.Ticks >= HoursToTicks(season.repeatEveryHours))
            reader.error(json, format("'{}' overlaps itself", season.EventThemeID));
    }
    if (DareDiriCooldownDuration < 1 || DareDiriReducedCooldownDuration < 1)
        reader.error(json, "a dare diri's cool-down lasts a second at least");
    if (FreeTiersPerOffer < 1 || !(PointsRoundedTo > 0)) {
        reader.error(json, "FreeTiersPerOffer and PointsRoundedTo have to be above 0");
        FreeTiersPerOffer = 5;
        PointsRoundedTo = 5;
    }
}

void BattlePassLTESettings::Loaded(const Json& json, FieldReader& reader) {
    if (!TownPointGainMultiplier) reader.error(json, "it needs a TownPointGainMultiplier");
}
