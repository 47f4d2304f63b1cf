#include <gtest/gtest.h>

#include "engine/base/error.h"
#include "events/SimulatedScore.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

using enum LeaderboardBracketTypes;

namespace {
// A leaderboard on which the last place of the first bracket finishes with a score of 1000, that of the second with
// 900, and so on, down to 100.
struct Leaderboard : testing::Test {
    Game game;
    LogRecorder log;
    LocalLeaderboardProfileSettings field;
    Leaderboard() {
        for (int i = 0; i < 10; ++i)
            field.Brackets.push_back(
                {.Bracket = LeaderboardBracketTypes(i + 1), .EndValue = 1000. - 100 * i, .VariancePercentage = 0});
    }
};
}  // namespace

TEST_F(Leaderboard, AScoreFindsItsPlace) {
    const std::tuple<double, int, LeaderboardBracketTypes, double> cases[] = {
        {1000, 1, First, 0},           {950, 2, Second, 50},      {800, 3, Third, 100},
        {790, 4, Place4To10, 10},      {701, 10, Place4To10, 99}, {600, 25, Place11To25, 100},
        {349, 177, Place101To250, 51}, {150.1, 625, Last, 49.9},  {3, 750, Last, 197}};
    for (const auto& [score, place, bracket, missing] : cases) {
        const BracketPlayerPosition found = field.GetPositionWithScores(1, score);
        EXPECT_EQ(found.position, place) << score;
        EXPECT_EQ(found.bracketType, bracket) << score;
        EXPECT_NEAR(found.scoreToNextBracket, missing, 0.001) << score;
    }
}

TEST_F(Leaderboard, ScoresFollowTheirCurves) {
    EXPECT_NEAR(CalculateScore_Single(100, 1000, 2, 0.1, 0, 0.5f), 25 + 225 + 50, 1e-9);
    EXPECT_NEAR(CalculateScore_Single(0, 1000, 1, 0, 0.1, 1), 900, 1e-9)
        << "1000 is even, so it wobbles all the way down";

    const SimulatedLeaderboardEntrySettings late{
        .LinearGrowthPercentage = 0, .VariancePercentage = 0, .ProgressStart = 50, .BlendStart = 50};
    const std::pair<float, double> cases[] = {{0.2f, 0}, {0.75f, 125}, {0.875f, (421.875 + 750) / 2}, {1.3f, 1000}};
    for (const auto& [progress, score] : cases) EXPECT_NEAR(late.CalculateScore(progress), score, 0.01) << progress;

    // At place 75, the score of place 100 now counts three times as much as that of place 50.
    field.Brackets[6].Weight = 3;
    EXPECT_NEAR(field.GetScoresAtPosition(75, 1), 425, 0.001);
    EXPECT_THROW(field.GetBracketAbove(CantClassify), Error);
}

TEST_F(Leaderboard, InTheShippedFieldsNoBetterPlaceEverScoresLess) {
    for (const auto& profile :
         Asset<LocalLeaderboardSettings>("settings/events/lte/Leaderboard")->LeaderboardProfiles) {
        for (float progress = 0; progress <= 1; progress += 1.f / 32) {
            for (int place = 2; place <= profile->Places; place += place < 30 ? 1 : 20) {
                ASSERT_GE(profile->GetScoresAtPosition(place - 1, progress),
                          profile->GetScoresAtPosition(place, progress))
                    << profile.name() << " at " << progress << ", place " << place;
            }
        }
    }
    EXPECT_EQ(log.text(), "");
}

TEST_F(Leaderboard, WhatWouldThrowAtAClaimIsFoundWhenItIsRead) {
    const ContentFolder content{
        {"Field.json", R"({"type": "LocalLeaderboardProfileSettings", "_brackets": [{"BlendEnd": 0}]})"},
        {"Board.json", R"({"type": "LocalLeaderboardSettings"})"}};
    Asset<LocalLeaderboardProfileSettings>("Field").get();
    EXPECT_THROW(Asset<LocalLeaderboardSettings>("Board")->GetBracketPrize(Third), Error);
    for (const char* mistake : {"each bracket once", "First needs a weight", "needs a profile", "Last needs a prize"})
        EXPECT_TRUE(log.has(mistake)) << mistake;
}
