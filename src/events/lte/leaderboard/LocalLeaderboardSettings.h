#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"
#include "events/api/LeaderboardReward.h"
#include "rewards/api/RewardData.h"

struct GlobalLocalLeaderboardSettings : AssetObject {
    int LeaderboardRefreshRateInSeconds = 60;
};

// How the score at the worst place of a bracket grows during an event. It follows a first curve and blends over into a
// second. Shares are per cent: `Progress…` of the event, `Blend…` of that stretch.
struct SimulatedLeaderboardEntrySettings {
    LeaderboardBracketTypes Bracket = LeaderboardBracketTypes::First;
    double StartValue = 0, EndValue = 1000;
    double ExponentialGrowth = 3, ExponentialGrowth2 = 1;
    float Weight = 1;  // how strongly it draws the places next to it
    float LinearGrowthPercentage = 10, VariancePercentage = 1.5f;
    float ProgressStart = 0, ProgressEnd = 100, BlendStart = 0, BlendEnd = 100;
    FIELDS(Bracket, StartValue, EndValue, ExponentialGrowth, ExponentialGrowth2, Weight, LinearGrowthPercentage,
           VariancePercentage, ProgressStart, ProgressEnd, BlendStart, BlendEnd)

    double CalculateScore(float eventProgress) const;
};

// Where a score stands among the simulated ones.
struct BracketPlayerPosition {
    int position = 0;
    double currentPlayerScore = 0;
    double minBracketScore = 0;     // at the worst place of its bracket
    double scoreToNextBracket = 0;  // what it lacks
    LeaderboardBracketTypes bracketType{};
};

// One field of opponents, of which a player gets one by lot. There are no others: every score is computed.
struct LocalLeaderboardProfileSettings : AssetObject {
    static constexpr int Places = 750;
    struct Range {
        int Best, Worst;
    };

    std::vector<SimulatedLeaderboardEntrySettings> Brackets;  // one for each, from First to Last

    BracketPlayerPosition GetPositionWithScores(float progress, double score) const;
    double GetScoresAtPosition(int place, float progress) const;
    const SimulatedLeaderboardEntrySettings& GetSimulatedLeaderboardEntrySettings(int place) const;

    // Both throw for what is no bracket.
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
