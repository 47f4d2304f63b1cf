#pragma once
#include "engine/data/fields.h"

// The player's progress in one season of the battle pass. Times are ticks of the game clock.
struct BattlePassSeasonData {
    std::string BattlePassTheme;
    int64_t BattlePassEndDateTimestamp = 0;
    bool IsPremium = false;
    std::string ClaimedRewardsStr;  // one character per tier: "1" if claimed, "0" or missing if not
    std::string ClaimedPremiumRewardsStr;
    int ClaimedBonusRewards = 0;  // the number of claimed bonus stages, which follow the last tier
    bool BattlePassSeenPopup = false;
    double LastSeenPoints = 0;  // the points that the popup last showed, from which it counts up
    int64_t PremiumOfferEndTimeStamp = 0;
    int64_t BattlePassScheduleStartTimeStamp = 0;  // the season's start in the calendar, which identifies it
    int64_t BattlePassRealStartTimeStamp = 0;
    // This season's points while another season is active. The active season's points are in AccountData::Currencies.
    double PointsKept = 0;
    bool IsPremiumOfferUnseen = false;
    FIELDS("B", BattlePassTheme, "C", BattlePassEndDateTimestamp, "D", IsPremium, "I", ClaimedRewardsStr, "J",
           ClaimedPremiumRewardsStr, "H", ClaimedBonusRewards, "K", BattlePassSeenPopup, "M", LastSeenPoints, "P",
           PremiumOfferEndTimeStamp, "Q", BattlePassScheduleStartTimeStamp, "R", BattlePassRealStartTimeStamp, "S",
           PointsKept, "V", IsPremiumOfferUnseen)
};

// The battle pass, which the main campaign and the events share: the current season, and data that outlasts a season.
struct BattlePassSaveData : BattlePassSeasonData {
    bool BattlePassStarted = false;
    int64_t DareDiriLastSpawnTimestamp = 0;
    bool BattlePassSeenPremiumUnlock = false;
    int64_t DareDiriReductionEndTimeStamp = 0;
    int64_t LastAutoShowTimestamp = 0;
    // The previous season. It can resume if it ended early because the clock was ahead.
    BattlePassSeasonData SeasonBefore;
    bool HasLatePoints = false;     // SeasonBefore got points after its end, and their rewards are not paid yet
    bool HasPremiumToCome = false;  // the next season starts with premium, for example if granted between seasons
    FIELDS(BASE(BattlePassSeasonData), "A", BattlePassStarted, "G", DareDiriLastSpawnTimestamp, "L",
           BattlePassSeenPremiumUnlock, "N", DareDiriReductionEndTimeStamp, "O", LastAutoShowTimestamp, "T",
           SeasonBefore, "U", HasLatePoints, "W", HasPremiumToCome)
};

// A placeholder for battle pass data that belongs to a level.
struct BattlePassLevelData {
    FIELDS()
};
