#pragma once
#include "shop/api/TimedOfferData.h"

struct Reward;

// The settings that all co-operative races share.
struct CoOpetitionRaceGlobalSettings : AssetObject {
    bool DisableEventActivation = false;  // if true, races neither start nor resume
    int PointsOfObstacle = 1, PointsOfStructure = 3;
    // How many team points each of the player's own points is worth.
    int TeamPointsPerPoint = 1;
    // The start of a new race is backdated by a random time of less than this many minutes, so the race also ends that
    // much earlier.
    int LongestHeadStartInMins = 30;
};

struct RaceScoreRange {
    int x = 0, y = 0;  // a random score of at least x and less than y
    FIELDS(x, y)
};

// The score curve of a simulated opponent; see CalculateScore_Single.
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
    int PointsRequired = 0;  // the combined points of all players
    Asset<struct Reward> Reward;
    FIELDS(PointsRequired, Reward)
};

// The settings of a level's race, in a content file that the level's layout refers to.
struct CoOpetitionRaceLevelSettings : AssetObject {
    // How many group rewards fit into the race's popup and onto the reward screen.
    static constexpr size_t MostGroupRewards = 5;

    int RaceDurationInHours = 0;
    int RaceVersion = 1;                                                // for analytics
    std::vector<Asset<Reward>> LeaderboardRewards;                      // chests for the top places, first place first
    std::vector<CoOpetitionRaceGroupReward> GroupRewards;               // in ascending order of PointsRequired
    std::vector<Asset<CoOpetitionRaceBalanceProfile>> BalanceProfiles;  // each race picks one at random
    std::vector<TimedOfferData> TimedOffers;                            // earliest first

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
