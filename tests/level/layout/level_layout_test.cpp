#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/error.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/LevelLayout.h"
#include "level/layout/LevelLayoutSettings.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

struct LevelLayoutTest : testing::Test {
    Game game;
    LogRecorder log;
};

TEST_F(LevelLayoutTest, ComesOutOfItsMap) {
    ContentFolder content{{"levels/Cake.json", R"({"type": "LevelLayout", "LevelVersion": 2,
        "Map": ["#GGGGG#",
                "#GGGGG#",
                "..FFo.o 3",
                "oMFF..."],
        "Legend": {"#": {"Barrier": {}},
                   "o": {"Obstacle": {"ObstacleRewardType": "GemsSmall"}},
                   "M": {"MetaObstacle": {"MetaObstacleIndex": 4}},
                   "F": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Bakery"}},
                   "G": {"Gate": {"Size": {"x": 5, "z": 2}, "LevelIndex": 1, "IsFinalGate": true}}}})"}};
    const LevelLayout& level = *Asset<LevelLayout>("levels/Cake");
    ASSERT_EQ(log.text(), "");
    EXPECT_EQ(level.GetLevelAnalyticID(), "Cake_v2");

    ASSERT_EQ(level.Obstacles.size(), 3u);
    EXPECT_EQ(level.Obstacles[0].IdPos, (GridVector{0, 0}));
    EXPECT_EQ(level.Obstacles[0].LevelIndex, 0);
    EXPECT_EQ(level.Obstacles[0].ObstacleRewardType, ObstacleRewardTypes::GemsSmall);
    EXPECT_EQ(level.Obstacles[2].IdPos, (GridVector{6, 1}));
    EXPECT_EQ(level.Obstacles[2].LevelIndex, 3);
    ASSERT_EQ(level.IncomeGenerators.size(), 1u);
    EXPECT_EQ(level.IncomeGenerators[0].IdPos, (GridVector{2, 0}));
    EXPECT_EQ(level.IncomeGenerators[0].IncomeGeneratorSettingsAddress, "Bakery");
    ASSERT_EQ(level.Gates.size(), 1u);
    EXPECT_EQ(level.Gates[0].IdPos, (GridVector{1, 2}));
    EXPECT_EQ(level.Gates[0].LevelIndex, 4);
    EXPECT_EQ(level.Gates[0].GetOccupyingGridPositions().size(), 10u);
    EXPECT_EQ(level.MetaObstacles.at(0).MetaObstacleIndex, 4);

    const std::vector<const GridObject*> all = level.AllMapObjects();
    ASSERT_EQ(int(all.size()), level.GetTotalObjectCount());
    EXPECT_EQ(all[0], &level.Barriers[0]);
    EXPECT_EQ(all[4], &level.Gates[0]);
    EXPECT_EQ(all.back(), &level.Obstacles.back());
    EXPECT_EQ(level.GetMaxGridLength(), (GridVector{6, 3}));
}

TEST_F(LevelLayoutTest, NamesMistakesInAMapAndKeepsTheRest) {
    ContentFolder content{{"levels/Cake.json", R"({"type": "LevelLayout", "Map": [
        "GG.....",
        "GGGG...",
        "oo???..",
        "oo..... high",
        "o......oo",
        "ooo"],
        "Legend": {"o": {"Obstacle": {}}, "G": {"Gate": {"Size": {"x": 4, "z": 2}}}, "h": {"Gate": {"Size": {"x": 0}}}}})"}};
    const LevelLayout& level = *Asset<LevelLayout>("levels/Cake");
    EXPECT_EQ(level.Obstacles.size(), 8u);
    EXPECT_TRUE(level.Gates.empty());
    for (const char* mistake :
         {"Cake.json:3: ", "'G' in column 0: it has to cover 4 × 2 cells", "Cake.json:4: ", "'?' in column 2",
          "Cake.json:5: ", "Cake.json:6: ", "nothing, or a space and a number", "Cake.json:7: ", "a row has 7 cells"}) {
        EXPECT_TRUE(log.has(mistake)) << mistake << " in\n" << log.text();
    }
    EXPECT_EQ(std::ranges::count(log.text(), '\n'), 5) << log.text();
}

struct LevelSetTest : LevelLayoutTest {
    ContentFolder content{
        {"Levels.json", R"({"type": "LevelLayoutSet", "levels": ["levels/Town", "levels/Falls", "levels/Peak"]})"},
        {"One.json", R"({"type": "LevelLayoutSet", "levels": ["levels/Peak"]})"},
        {"levels/Town.json", R"({"type": "LevelLayout", "ReplacementLevelID": "Peak"})"},
        {"levels/Falls.json", R"({"type": "LevelLayout", "ReplacementLevelID": "Brook"})"},
        {"levels/Peak.json", R"({"type": "LevelLayout"})"}};
    const LevelLayoutSet& levels = *Asset<LevelLayoutSet>("Levels");
};

TEST_F(LevelSetTest, KnowsTheOrderOfItsLevels) {
    EXPECT_EQ(levels.GetFirstLevelId(), "Town");
    EXPECT_EQ(levels.GetLevelIdAtIndex(1), "Falls");
    EXPECT_EQ(levels.GetLevelIdAtIndex(-1) + levels.GetLevelIdAtIndex(3) + levels.GetLevelAnalyticID(3), "");
    EXPECT_EQ(levels.GetLevelIndexForId("fALLS"), 1);
    EXPECT_EQ(levels.GetLevelIndexForId("Brook"), -1);
    EXPECT_EQ(levels.GetNextLevelId("Town"), "Falls");
    EXPECT_EQ(levels.GetNextLevelId("Peak"), "Peak");
    EXPECT_THROW(levels.GetNextLevelId("peak"), Error);
    EXPECT_TRUE(levels.IsLastLevel("Peak"));
    EXPECT_FALSE(levels.IsLastLevel("Town"));
    EXPECT_FALSE(levels.IsLastLevel(""));
    EXPECT_EQ(Asset<LevelLayoutSet>("One")->GetNextLevelId("Peak"), "Peak");
}

TEST_F(LevelSetTest, FindsTheLevelThatASaveNames) {
    // The level Town would replace Peak only if Peak were missing.
    EXPECT_EQ(levels.GetLevel("Peak")->Id(), "Peak");
    EXPECT_EQ(levels.GetLevel("Brook")->Id(), "Falls");
    EXPECT_EQ(levels.GetSavedLevel("Brook").Id(), "Falls");
    EXPECT_EQ(log.text(), "");
    EXPECT_EQ(levels.GetLevel("town"), nullptr);
    EXPECT_TRUE(log.has("Can not find level town and no replacement has been found!!"));
    EXPECT_EQ(levels.GetSavedLevel("Gone").Id(), "Town");
}

TEST_F(LevelLayoutTest, ASaveOfANewerBuildGoesOnInTheNearestLevel) {
    ContentFolder content{{"Quarries.json", R"({"type": "LevelLayoutSet", "levels": ["Level01", "Level02"]})"},
                          {"Level01.json", R"({"type": "LevelLayout"})"},
                          {"Level02.json", R"({"type": "LevelLayout"})"}};
    EXPECT_EQ(Asset<LevelLayoutSet>("Quarries")->GetSavedLevel("Level35").Id(), "Level02");
}

TEST_F(LevelLayoutTest, APrefabThatIsMissingIsNamed) {
    ContentFolder content{{"Settings.json", R"({"type": "LevelLayoutSettings",
        "_gateVariationToGateInfoDict": {"CheckPoint": "Gate"}})"},
                          {"Gate.json", "{}"}};
    const LevelLayoutSettings& settings = *Asset<LevelLayoutSettings>("Settings");
    EXPECT_EQ(settings.GetGateInfo(GateVariationTypes::CheckPoint).Address, "Gate");
    try {
        settings.GetGateInfo(GateVariationTypes::EndOfLevel);
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(),
                     "LevelLayoutSettings.GetGateInfo: Could not find GateInfo for Variant \"EndOfLevel\"");
    }
}
