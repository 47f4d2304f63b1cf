#pragma once
#include "shop/api/TimedOfferData.h"

struct Reward;

// The settings of the co-operative race.

struct CoOpetitionRaceGlobalSettings : AssetObject {
    bool DisableEventActivation = false;  // no race is set up or resumed
    int PointsOfObstacle = 1, PointsOfStructure = 3;
    // How many team points each of the player's own points brings.
    int TeamPointsPerPoint = 1;
    // A new race counts as begun up to this many minutes ago, and so ends that much sooner.
    int LongestHeadStartInMins = 30;
};

struct RaceScoreRange {
    int x = 0, y = 0;  // a score is drawn that is at least x, and below y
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
    int PointsRequired = 0;  // the points that all players need together
    Asset<struct Reward> Reward;
    FIELDS(PointsRequired, Reward)
};

// The race of a level. The level's layout names this file.
struct CoOpetitionRaceLevelSettings : AssetObject {
    // How many group rewards fit into the race's popup and into its step of the reward screen.
    static constexpr size_t MostGroupRewards = 5;

    int RaceDurationInHours = 0;
    int RaceVersion = 1;                                                // for analytics
    std::vector<Asset<Reward>> LeaderboardRewards;                      // chests, from the first place on
    std::vector<CoOpetitionRaceGroupReward> GroupRewards;               // in the order in which they are reached
    std::vector<Asset<CoOpetitionRaceBalanceProfile>> BalanceProfiles;  // each race draws one
    std::vector<TimedOfferData> TimedOffers;                            // the earliest offer comes first

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
