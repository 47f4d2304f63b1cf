#include <gtest/gtest.h>

#include "engine/base/game.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

TEST(RaceContent, WhatWouldThrowLaterIsNamedWhenItIsLoaded) {
    const std::string bones = R"("type": "JubbleBoneRaceSettings", "GemCostPerFinalBoneRewards": [1])",
                      team = R"("type": "CoOpetitionRaceLevelSettings", "BalanceProfiles": ["Roster"])",
                      timedTeam = team + R"(, "RaceDurationInHours": 1)";
    const struct {
        const std::string& base;
        const char *fields, *error;
    } cases[] = {
        {bones, R"("RewardPool": [{"RewardOptions": ["Chest"]}])", ""},
        {bones, R"("RewardPool": [{}])", "each pool needs options"},
        {bones, R"("RewardPool": [{"RewardOptions": ["Worker"]}])", "each pool needs options"},
        {bones, R"("RewardPool": [{"RewardOptions": ["Chest"]}, {"RewardOptions": ["Chest"]}])", "needs a price"},
        {bones, R"("TownTimers": [{"Town": 4, "TimeRequired": [1]}])", "town 4 needs"},
        {team, R"("RaceVersion": 2)", "needs RaceDurationInHours"},
        {timedTeam, R"("LeaderboardRewards": ["Chest"])", ""},
        {timedTeam, R"("LeaderboardRewards": ["Worker"])", "a place pays a chest"},
        {timedTeam, R"("GroupRewards": [{"Reward": "Worker"}])", "a group is paid"},
        {timedTeam, R"("GroupRewards": [{"PointsRequired": 2, "Reward": "Chest"}, {"Reward": "Chest"}])", "rising"},
    };
    for (const auto& each : cases) {
        const Game game;
        const ContentFolder content({
            {"Race.json", "{" + each.base + ", " + each.fields + "}"},
            {"Roster.json", R"({"type": "CoOpetitionRaceBalanceProfile"})"},
            {"Chest.json", R"({"type": "Reward", "RewardHolder": {"RewardType": "Chest", "RewardData": {}}})"},
            {"Worker.json", R"({"type": "Reward", "RewardHolder": {"RewardType": "Worker", "RewardData": {}}})"},
        });
        const LogRecorder log;
        Asset<AssetObject>("Race").get();
        EXPECT_EQ(log.text().empty(), !*each.error) << each.fields;
        EXPECT_NE(log.text().find(each.error), std::string::npos) << each.fields << log.text();
    }
}
