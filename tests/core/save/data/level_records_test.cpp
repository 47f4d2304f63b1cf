#include <gtest/gtest.h>

#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/save/data/SpawnerData.h"
#include "support/log_recorder.h"

static const JsonReadOptions levelFile{"PlayerData.dat", false};

TEST(LevelState, EachHasASeedOfItsOwn) {
    for (int i = 0; i < 100; ++i) {
        const LevelState level, next;
        EXPECT_GE(level.RandomLevelSeed, 1);
        EXPECT_LE(level.RandomLevelSeed, 2147483646);
        EXPECT_NE(level.RandomLevelSeed, next.RandomLevelSeed);
    }
}

TEST(LevelState, AnObstacleIsAddedOnceForEachCell) {
    ObstacleSetData obstacles;
    const Saved<ObstacleData> first = obstacles.AddObstacle(50, {2, 3});
    EXPECT_EQ(obstacles.AddObstacle(80, {2, 3}), first);
    EXPECT_EQ(first->HealthLeft, 50);
    EXPECT_NE(obstacles.AddObstacle(80, {2, 4}), first);
    EXPECT_NE(obstacles.AddObstacle(80, {3, 3}), first);
    EXPECT_EQ(obstacles.ObstacleDataList.size(), 3u);
}

TEST(LevelState, AGateIsListedOnce) {
    GateData gates;
    for (GridVector cell : {GridVector{1, 2}, {1, 3}, {1, 2}}) gates.AddActivatedGate(cell);
    EXPECT_EQ(gates.AllActivatedGates, (std::vector<GridVector>{{1, 2}, {1, 3}}));
}

TEST(LevelState, PickupsAreRemovedByTheirId) {
    BoxData boxes;
    for (int id : {1, 2, 1, 3}) boxes.AddBox(id, 0, {}, RewardTypes::Worker, RewardBoxTypes::NormalBox);
    boxes.RemoveBox(9);
    EXPECT_EQ(boxes.BoxDataList.size(), 4u);
    boxes.RemoveBox(1);
    ASSERT_EQ(boxes.BoxDataList.size(), 2u);
    EXPECT_EQ(boxes.BoxDataList[1]->Id, 3);
}

TEST(LevelState, OldTreatBoxesLearnWhereTheyCameFrom) {
    using enum ObstacleRewardTypes;
    struct Case {
        int stat;
        bool converted;
        ObstacleRewardTypes reward;
    };
    for (const Case& each :
         {Case{0, false, TreatBoxA}, {1, false, TreatBoxB}, {2, false, TreatBoxC}, {5, false, Flag}, {1, true, Flag}}) {
        const TreatBoxStatTypes stat{each.stat};
        TreatBoxSaveData bonus{.StatType = stat, .ObstacleType = Flag, .Converted = each.converted};
        bonus.Convert();
        EXPECT_EQ(bonus.ObstacleType, each.reward) << each.stat;
        EXPECT_TRUE(bonus.Converted);
        SpawnedLevelTreatBoxData box{.TreatBoxType = stat, .ObstacleRewardTypes = Flag, .Converted = each.converted};
        box.Convert();
        EXPECT_EQ(box.ObstacleRewardTypes, each.reward) << each.stat;
        EXPECT_TRUE(box.Converted);
    }
}

TEST(LevelState, ResettingTheSpawnerEndsItsLimitsButNotTheSegment) {
    SpawnerData spawner;
    spawner.SegmentResetTime = 5;
    spawner.LimitedSpawnedQuantity["Timed"] = 2;
    spawner.Reset();
    EXPECT_TRUE(spawner.LimitedSpawnedQuantity.empty());
    EXPECT_FALSE(spawner.SpawnLimitResetTimeTicks);
    EXPECT_EQ(spawner.SegmentResetTime, 5);
    SpawnerData again;
    EXPECT_TRUE(fromJson(again, toJson(spawner).write(), levelFile));
    EXPECT_FALSE(again.SpawnLimitResetTimeTicks);
}

TEST(Abilities, AForcedTriggerWaitsOnce) {
    AbilityMapDataContainer abilities;
    abilities.SetForcedTrigger(7, true);
    abilities.SetForcedTrigger(7, true);
    EXPECT_EQ(abilities._forcedAbilityTriggers.size(), 1u);
    EXPECT_TRUE(abilities.HasForcedTrigger(7));
    abilities.SetForcedTrigger(7, false);
    EXPECT_FALSE(abilities.HasForcedTrigger(7));
}

TEST(Abilities, RecordsComeBackAsTheClassTheyWere) {
    AbilityMapDataContainer abilities;
    auto& records = abilities.AbilitySaveData;
    const Record<SplashLevelData> splash;
    splash->TargetPos = {3, 8};
    splash->LastActivatedTime = DateTime::Of(2021, 7, 1);
    records[-5'000'000'000] = splash;
    records[1] = Record<AbilityLevelData>();
    records[2] = Record<SurpriseLevelData>();
    records[3] = Record<ShardSmashLevelData>();
    records[4] = Record<HauntLevelData>();
    records[5] = Record<DragonsBreathLevelData>();
    records[6] = nullptr;
    const std::string text = toJson(abilities).write();

    AbilityMapDataContainer again;
    EXPECT_TRUE(fromJson(again, text, levelFile));
    EXPECT_EQ(toJson(again).write(), text);
    const Saved<SplashLevelData> read = again.AbilitySaveData[-5'000'000'000].as<SplashLevelData>();
    ASSERT_TRUE(read);
    EXPECT_EQ(read->TargetPos, (GridVector{3, 8}));
    EXPECT_EQ(read->PreviousTarget, SplashLevelData::INVALID);
    EXPECT_EQ(read->LastActivatedTime, DateTime::Of(2021, 7, 1));
    EXPECT_FALSE(again.AbilitySaveData[1].as<SplashLevelData>());
    EXPECT_EQ(toJson(again)["A"]["1"]["$Type"],
              Json("Tollmark.SaveData.Interface.AbilityLevelData, Tollmark.SaveData.Interface"));
}

TEST(Abilities, AMalformedRecordIsNoneAndTheOthersStand) {
    const std::string good = R"({"$Type": "Tollmark.Ability.Haunt.HauntLevelData, Tollmark.Ability.Haunt", "T": 5})";
    struct Case {
        const char *record, *logged;
        bool isDamaged = false;  // whether the save counts as damaged
    };
    for (const Case& each : {
             Case{R"({"T": 5})", "no ability record of the type ''"},
             {R"({"$Type": "Tollmark.Ability.Song.SongLevelData, Tollmark.Ability.Song"})", "Song.SongLevelData"},
             {R"({"$Type": "Tollmark.Ability.Haunt.HauntLevelData, Tollmark.Ability.Haunt", "B": 7})",
              "AbilitySaveData.1.IncomeGeneratorHaunted: expected the fields of a GridVector, not 7", true},
             {"\"lost\"", "no ability record"},
         }) {
        const LogRecorder log;
        AbilityMapDataContainer abilities;
        const std::string text = format(R"({{"A": {{"1": {}, "2": {}}}, "B": [3]}})", each.record, good);
        EXPECT_EQ(fromJson(abilities, text, levelFile), !each.isDamaged) << each.record;
        EXPECT_TRUE(log.has(each.logged)) << log.text();
        EXPECT_FALSE(abilities.AbilitySaveData.at(1)) << each.record;
        EXPECT_TRUE(abilities.AbilitySaveData.at(2).as<HauntLevelData>()) << each.record;
        EXPECT_TRUE(abilities.HasForcedTrigger(3));
    }
}
