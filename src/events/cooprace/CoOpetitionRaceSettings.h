#pragma once
#include "shop/api/TimedOfferData.h"

struct Reward;

// What a designer writes about the co-operative race.

struct CoOpetitionRaceGlobalSettings : AssetObject {
    bool DisableEventActivation = false;  // no race is set up or resumed
    int PointsOfObstacle = 1, PointsOfStructure = 3;
    int TeamPointsPerPoint = 1;       // of the player's own, so that the great prizes are not won by the others alone
    int LongestHeadStartInMins = 30;  // of the others, so that they have some points already
};

struct RaceScoreRange {
    int x = 0, y = 0;  // from the first, below the second
    FIELDS(x, y)
};

// One of the computed players; see CalculateScore_Single.
struct CoOpetitionRacePlayer {
    RaceScoreRange StartValue, EndValue;
    double ExponentialGrowth = 1;
    float LinearGrowthPercentage = 0, VariancePercentage = 0;
    FIELDS(StartValue, EndValue, ExponentialGrowth, LinearGrowthPercentage, VariancePercentage)
};

struct CoOpetitionRaceBalanceProfile : AssetObject {
    std::vector<CoOpetitionRacePlayer> AllCoopPlayers;
};

struct CoOpetitionRaceGroupReward {
    int PointsRequired = 0;  // of all players together
    Asset<struct Reward> Reward;
    FIELDS(PointsRequired, Reward)
};

// The race of a level, which names this file.
struct CoOpetitionRaceLevelSettings : AssetObject {
    static constexpr size_t MostGroupRewards = 5;  // that its popup and its step of the reward screen have room for

    int RaceDurationInHours = 0;
    int RaceVersion = 1;                                                // for analytics
    std::vector<Asset<Reward>> LeaderboardRewards;                      // chests, from the first place on
    std::vector<CoOpetitionRaceGroupReward> GroupRewards;               // the nearest first
    std::vector<Asset<CoOpetitionRaceBalanceProfile>> BalanceProfiles;  // each race draws one
    std::vector<TimedOfferData> TimedOffers;                            // the earliest first, once it is loaded

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
