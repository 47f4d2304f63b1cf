#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"
#include "events/api/LeaderboardReward.h"
#include "rewards/api/RewardData.h"

struct GlobalLocalLeaderboardSettings : AssetObject {
    int LeaderboardRefreshRateInSeconds = 60;
};

// The simulated score at the last rank of a bracket. The score grows between ProgressStart and ProgressEnd, which are
// percentages of the event's duration. Between BlendStart and BlendEnd, which are percentages of that growth period, it
// blends from one growth curve into another.
struct SimulatedLeaderboardEntrySettings {
    LeaderboardBracketTypes Bracket = LeaderboardBracketTypes::First;
    double StartValue = 0, EndValue = 1000;
    double ExponentialGrowth = 3, ExponentialGrowth2 = 1;
    float Weight = 1;  // influence on the interpolated scores of the ranks around it
    float LinearGrowthPercentage = 10, VariancePercentage = 1.5f;
    float ProgressStart = 0, ProgressEnd = 100, BlendStart = 0, BlendEnd = 100;
    FIELDS(Bracket, StartValue, EndValue, ExponentialGrowth, ExponentialGrowth2, Weight, LinearGrowthPercentage,
           VariancePercentage, ProgressStart, ProgressEnd, BlendStart, BlendEnd)

    double CalculateScore(float eventProgress) const;
};

// The player's rank among the simulated opponents.
struct BracketPlayerPosition {
    int position = 0;
    double currentPlayerScore = 0;
    double minBracketScore = 0;     // the score at the last rank of the bracket
    double scoreToNextBracket = 0;  // the points needed to reach the next bracket; 0 in the best one
    LeaderboardBracketTypes bracketType{};
};

// A set of simulated opponents. Each player gets a random set. There are no real opponents.
struct LocalLeaderboardProfileSettings : AssetObject {
    static constexpr int Places = 750;
    struct Range {
        int Best, Worst;
    };

    std::vector<SimulatedLeaderboardEntrySettings> Brackets;  // one entry for each bracket, from First to Last

    BracketPlayerPosition GetPositionWithScores(float progress, double score) const;
    double GetScoresAtPosition(int place, float progress) const;
    const SimulatedLeaderboardEntrySettings& GetSimulatedLeaderboardEntrySettings(int place) const;

    // These two functions throw for CantClassify, which is not a bracket.
    static Range GetBracketHighestAndLowestPositions(LeaderboardBracketTypes bracket);
    static LeaderboardBracketTypes GetBracketAbove(LeaderboardBracketTypes bracket);

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct LeaderboardBracketPrize {
    LeaderboardBracketTypes BracketType{};
    RewardHolder RewardLeaderboard;  // elixir, plus a currency, a chest or cards
    FIELDS(BracketType, RewardLeaderboard)
};

// The leaderboard settings of an event.
struct LocalLeaderboardSettings : AssetObject, IDynamicConfig {
    std::vector<Asset<LocalLeaderboardProfileSettings>> LeaderboardProfiles;
    std::vector<LeaderboardBracketPrize> BracketPrizes;  // one for each bracket

    RewardLeaderboard GetBracketPrize(LeaderboardBracketTypes bracket) const;  // throws if there is none

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
