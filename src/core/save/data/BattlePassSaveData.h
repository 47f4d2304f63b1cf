#pragma once
#include "engine/data/fields.h"

// How far the player has come in one season of the battle pass. Times are ticks of the game clock.
struct BattlePassSeasonData {
    std::string BattlePassTheme;
    int64_t BattlePassEndDateTimestamp = 0;
    bool IsPremium = false;
    std::string ClaimedRewardsStr;  // "1" at the place of each claimed tier, "0" or nothing at the others
    std::string ClaimedPremiumRewardsStr;
    int ClaimedBonusRewards = 0;  // the number of claimed bonus stages, which follow the last tier
    bool BattlePassSeenPopup = false;
    double LastSeenPoints = 0;  // the points from which the popup counts up
    int64_t PremiumOfferEndTimeStamp = 0;
    int64_t BattlePassScheduleStartTimeStamp = 0;  // the season's start in the calendar, which identifies it
    int64_t BattlePassRealStartTimeStamp = 0;
    double PointsKept = 0;  // the points, while another season is played; otherwise AccountData::Currencies holds them
    bool IsPremiumOfferUnseen = false;
    FIELDS("B", BattlePassTheme, "C", BattlePassEndDateTimestamp, "D", IsPremium, "I", ClaimedRewardsStr, "J",
           ClaimedPremiumRewardsStr, "H", ClaimedBonusRewards, "K", BattlePassSeenPopup, "M", LastSeenPoints, "P",
           PremiumOfferEndTimeStamp, "Q", BattlePassScheduleStartTimeStamp, "R", BattlePassRealStartTimeStamp, "S",
           PointsKept, "V", IsPremiumOfferUnseen)
};

// The battle pass, shared by the main campaign and the events: the season being played, and what lasts beyond a season.
struct BattlePassSaveData : BattlePassSeasonData {
    bool BattlePassStarted = false;
    int64_t DareDiriLastSpawnTimestamp = 0;
    bool BattlePassSeenPremiumUnlock = false;
    int64_t DareDiriReductionEndTimeStamp = 0;
    int64_t LastAutoShowTimestamp = 0;
    BattlePassSeasonData SeasonBefore;  // kept, as a clock that was ahead may have ended that season too early
    bool HasLatePoints = false;         // SeasonBefore has got points whose rewards are still to be paid
    bool HasPremiumToCome = false;      // premium came while no season could begin, and is for the next one
    FIELDS(BASE(BattlePassSeasonData), "A", BattlePassStarted, "G", DareDiriLastSpawnTimestamp, "L",
           BattlePassSeenPremiumUnlock, "N", DareDiriReductionEndTimeStamp, "O", LastAutoShowTimestamp, "T",
           SeasonBefore, "U", HasLatePoints, "W", HasPremiumToCome)
};

// What the battle pass keeps for each level: nothing yet.
struct BattlePassLevelData {
    FIELDS()
};
