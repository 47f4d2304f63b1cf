#pragma once
#include "engine/data/fields.h"

// The battle pass, shared by the main campaign and the events. Times are ticks of the game clock.
struct BattlePassSaveData {
    bool BattlePassStarted = false;
    std::string BattlePassTheme;
    int64_t BattlePassEndDateTimestamp = 0;
    bool IsPremium = false;
    std::string ClaimedRewardsStr;  // "1" at the place of each claimed tier, "0" or nothing at the others
    std::string ClaimedPremiumRewardsStr;
    int64_t DareDiriLastSpawnTimestamp = 0;
    int ClaimedBonusRewards = 0;  // beyond the last tier
    bool BattlePassSeenPopup = false;
    bool BattlePassSeenPremiumUnlock = false;
    double LastSeenPoints = 0;  // where the popup begins to count
    int64_t DareDiriReductionEndTimeStamp = 0;
    int64_t LastAutoShowTimestamp = 0;
    int64_t PremiumOfferEndTimeStamp = 0;
    int64_t BattlePassScheduleStartTimeStamp = 0;
    int64_t BattlePassRealStartTimeStamp = 0;
    FIELDS("A", BattlePassStarted, "B", BattlePassTheme, "C", BattlePassEndDateTimestamp, "D", IsPremium, "I",
           ClaimedRewardsStr, "J", ClaimedPremiumRewardsStr, "G", DareDiriLastSpawnTimestamp, "H", ClaimedBonusRewards,
           "K", BattlePassSeenPopup, "L", BattlePassSeenPremiumUnlock, "M", LastSeenPoints, "N",
           DareDiriReductionEndTimeStamp, "O", LastAutoShowTimestamp, "P", PremiumOfferEndTimeStamp, "Q",
           BattlePassScheduleStartTimeStamp, "R", BattlePassRealStartTimeStamp)
};

// What the battle pass keeps for each level: nothing yet.
struct BattlePassLevelData {
    FIELDS()
};
