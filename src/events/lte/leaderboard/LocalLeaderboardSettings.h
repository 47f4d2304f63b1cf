#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"
#include "events/api/LeaderboardReward.h"
#include "rewards/api/RewardData.h"

struct GlobalLocalLeaderboardSettings : AssetObject {
    int LeaderboardRefreshRateInSeconds = 60;
};

// How the score at the worst place of a bracket grows during an event. The score grows in the time from ProgressStart
// to ProgressEnd, in per cent of the event. It first follows one curve, then blends into a second curve from BlendStart
// to BlendEnd, in per cent of the time in which the score grows.
struct SimulatedLeaderboardEntrySettings {
    LeaderboardBracketTypes Bracket = LeaderboardBracketTypes::First;
    double StartValue = 0, EndValue = 1000;
    double ExponentialGrowth = 3, ExponentialGrowth2 = 1;
    float Weight = 1;  // how strongly this score pulls the scores of the places next to it
    float LinearGrowthPercentage = 10, VariancePercentage = 1.5f;
    float ProgressStart = 0, ProgressEnd = 100, BlendStart = 0, BlendEnd = 100;
    FIELDS(Bracket, StartValue, EndValue, ExponentialGrowth, ExponentialGrowth2, Weight, LinearGrowthPercentage,
           VariancePercentage, ProgressStart, ProgressEnd, BlendStart, BlendEnd)

    double CalculateScore(float eventProgress) const;
};

// The place of the player's score among the simulated scores.
struct BracketPlayerPosition {
    int position = 0;
    double currentPlayerScore = 0;
    double minBracketScore = 0;     // the score at the worst place of the bracket
    double scoreToNextBracket = 0;  // how many points are missing; 0 in the best bracket
    LeaderboardBracketTypes bracketType{};
};

// A set of simulated opponents. Each player gets one of the sets by lot; there are no real opponents.
struct LocalLeaderboardProfileSettings : AssetObject {
    static constexpr int Places = 750;
    struct Range {
        int Best, Worst;
    };

    std::vector<SimulatedLeaderboardEntrySettings> Brackets;  // one entry for each bracket, from First to Last

    BracketPlayerPosition GetPositionWithScores(float progress, double score) const;
    double GetScoresAtPosition(int place, float progress) const;
    const SimulatedLeaderboardEntrySettings& GetSimulatedLeaderboardEntrySettings(int place) const;

    // These two functions throw for CantClassify, which is no bracket.
    static Range GetBracketHighestAndLowestPositions(LeaderboardBracketTypes bracket);
    static LeaderboardBracketTypes GetBracketAbove(LeaderboardBracketTypes bracket);

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct LeaderboardBracketPrize {
    LeaderboardBracketTypes BracketType{};
    RewardHolder RewardLeaderboard;  // elixir first, then a currency, a chest or cards
    FIELDS(BracketType, RewardLeaderboard)
};

// The leaderboard of an event.
struct LocalLeaderboardSettings : AssetObject, IDynamicConfig {
    std::vector<Asset<LocalLeaderboardProfileSettings>> LeaderboardProfiles;
    std::vector<LeaderboardBracketPrize> BracketPrizes;  // one for each bracket

    RewardLeaderboard GetBracketPrize(LeaderboardBracketTypes bracket) const;  // throws when there is none

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
