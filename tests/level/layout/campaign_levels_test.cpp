// Checks the levels in content/: each can be finished, and follows the campaign's rules.
#include <gtest/gtest.h>

#include <algorithm>

#include "app/start/GameSettings.h"
#include "core/config/CampaignSettings.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "events/api/LTESettings.h"
#include "events/bonerace/JubbleBoneRaceSettings.h"
#include "level/api/LevelLayoutSet.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/grid/GridCellSet.h"
#include "level/grid/LevelGridShape.h"
#include "level/layout/LevelLayout.h"
#include "presentation/visuals/LevelThemeVisuals.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/granting/ObstacleRewardSettings.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

namespace {
// Returns all cells up to `lastRow` that a worker can reach from the first row if only `walls` are in the way. This
// includes the walls that the worker can touch.
GridCellSet reachedPast(const GridCellSet& walls, int lastRow) {
    GridCellSet reached;
    std::vector<GridVector> next{{3, LevelGridShape::FirstRow}};
    while (!next.empty()) {
        const GridVector cell = next.back();
        next.pop_back();
        if (cell.x < 0 || cell.x >= LevelGridShape::Columns || cell.z < LevelGridShape::FirstRow || cell.z > lastRow)
            continue;
        if (reached.Contains(cell)) continue;
        reached.Add({cell});
        if (walls.Contains(cell)) continue;  // a wall can be touched, but not crossed
        next.insert(next.end(),
                    {{cell.x + 1, cell.z}, {cell.x - 1, cell.z}, {cell.x, cell.z + 1}, {cell.x, cell.z - 1}});
    }
    return reached;
}

bool sharesRows(const GridObject& a, const GridObject& b) {
    return a.IdPos.z < b.IdPos.z + b.Size.z && b.IdPos.z < a.IdPos.z + a.Size.z;
}

bool contentHas(const std::string& address) {
    std::string problem;
    return !ContentFiles::find(address, ".json", problem).empty();
}

struct LevelCheck {
    const LevelLayout& level;
    const LevelThemeVisuals& looks;
    std::string problems{};

    void expect(bool isWell, const GridObject& thing, std::string_view problem) {
        if (!isWell) problems += format("{} at {}\n", problem, thing.IdPos.ToString());
    }

    void checkGates() {
        if (level.Gates.empty()) problems += "there is no gate\n";
        GridCellSet taken;
        for (const GridObject* thing : level.AllMapObjects()) taken.Add(thing->GetOccupyingGridPositions());
        for (const GateGridObject& gate : level.Gates) {
            expect(gate.IdPos.x == 1 && gate.Size == GridVector{5, 2}, gate, "the base does not fit into the gate");
            expect(gate.IsFinalGate == (&gate == &level.Gates.back()), gate, "only the deepest gate is final");
            expect(contentHas(looks.GetGateVisual(gate.GateVariation)), gate, "the gate has no look");
            for (const IncomeGeneratorGridObject& building : level.IncomeGenerators)
                expect(!sharesRows(gate, building), building, "a building stands in a gate's rows");
            expect(gate.ForceUnlockCardID.empty() || contentHas("GameData/rewards/cards/" + gate.ForceUnlockCardID),
                   gate, "there is no such card");
            bool hasRoom = true;
            for (int x = 0; x < LevelGridShape::Columns; ++x)
                hasRoom &= !taken.ContainsAny({{x, gate.IdPos.z + 2}, {x, gate.IdPos.z + 3}});
            expect(hasRoom, gate, "no room for workers behind the gate");
        }
    }

    void checkWays() {
        GridCellSet walls;
        for (const GridObject& thing : level.Barriers) walls.Add(thing.GetOccupyingGridPositions());
        for (const GridObject& thing : level.IncomeGenerators) walls.Add(thing.GetOccupyingGridPositions());
        for (const GridObject& thing : level.MetaObstacles) walls.Add(thing.GetOccupyingGridPositions());
        // A gate stays closed until the buildings in front of it are activated. So everything in front of a gate must
        // be reachable without opening the gate.
        const auto mustReach = [&](const auto& things) {
            for (const GridObject& thing : things) {
                const auto next = std::ranges::find_if(
                    level.Gates, [&](const GateGridObject& gate) { return gate.IdPos.z > thing.IdPos.z; });
                const int lastRow = next == level.Gates.end() ? level.GetMaxGridLength().z : next->IdPos.z - 1;
                expect(reachedPast(walls, lastRow).ContainsAny(thing.GetOccupyingGridPositions()), thing,
                       "out of reach");
            }
        };
        mustReach(level.Gates);
        mustReach(level.IncomeGenerators);
        // Magic obstacles block the way to some normal obstacles on purpose.
        if (level.MetaObstacles.empty()) mustReach(level.Obstacles);
    }

    void checkBuildings() {
        const auto& kinds = *Asset<AllIncomeGeneratorSettings>("settings/level/IncomeGenerators");
        for (const IncomeGeneratorGridObject& building : level.IncomeGenerators) {
            expect(building.IdPos != GridVector(), building, "this cell means all buildings");
            const IncomeGeneratorSettings* kind = kinds.TryGetGenerator(building.IncomeGeneratorSettingsAddress);
            expect(kind, building, "there is no such building");
            const auto automatesIt = [&](const Asset<CardData>& card) {
                return card->RarityType == building.RequiredCardRarity;
            };
            expect(!kind || std::ranges::any_of(kind->CardDirectIncomeMultipliers, automatesIt), building,
                   "no card automates it");
            for (const GridVector cell : building.GetOccupyingGridPositions()) {
                const GridVector before{cell.x, cell.z - building.Size.z};
                expect(std::ranges::count(level.Barriers, before, &GridObject::IdPos), building,
                       "its buttons would hide a cell");
            }
        }
    }

    std::string run() {
        checkGates();
        checkWays();
        checkBuildings();
        return problems;
    }
};
}  // namespace

struct LevelContent : testing::Test {
    Game game;
    LogRecorder log;
    const LevelLayoutSet& campaign = *Asset<LevelLayoutSet>("levels/MainLevels");
};

TEST_F(LevelContent, CanAllBeFinished) {
    for (const Asset<LevelLayout>& level : campaign.levels) {
        EXPECT_EQ((LevelCheck{*level, *campaign.VisualLayout}.run()), "") << level.name();
        EXPECT_TRUE(contentHas(level->BackgroundAddressableId)) << level.name();
        EXPECT_TRUE(!level->UsesFog || contentHas(level->FogToUse)) << level.name();
        EXPECT_TRUE(level->BasicObstacleRewardListSettings->TryGetObstacleReward(int(level->Obstacles.size())))
            << level.name() << ": the golden shovel counts only obstacles of the list";
    }
    EXPECT_EQ(log.text(), "");
}

TEST_F(LevelContent, AllHaveHoursInTheBoneRace) {
    const Asset<JubbleBoneRaceSettings> race("settings/events/bonerace/BoneRace");
    for (size_t i = 0; i < campaign.levels.size(); ++i)
        EXPECT_TRUE(race->FindTown(int(i) + 1)) << campaign.levels[i].name() << " has no line in TownTimers";
}

TEST_F(LevelContent, OfEventsCanBeFinishedAndHoldAFlagForEachReward) {
    for (const Asset<CampaignSettings>& settings :
         Asset<GameSettings>("settings/app/GameSettings")->AllLteCampaignSettings) {
        const LTESettings& event = *settings->LTESettings;
        const LevelLayoutSet& levels = *settings->MainGameLevels;
        size_t flags = 0;
        for (const Asset<LevelLayout>& level : levels.levels) {
            SCOPED_TRACE(level.name());
            EXPECT_EQ((LevelCheck{*level, *levels.VisualLayout}.run()), "");
            for (const ObstacleGridObject& obstacle : level->Obstacles) {
                flags += obstacle.ObstacleRewardType == ObstacleRewardTypes::Flag;
                EXPECT_EQ(obstacle.Size, (GridVector{1, 1})) << "a larger one pays nothing";
                EXPECT_TRUE(contentHas(levels.VisualLayout->GetObstacleVisual(obstacle.ObstacleRewardType, 0)));
            }
            for (const IncomeGeneratorGridObject& building : level->IncomeGenerators)
                EXPECT_TRUE(
                    settings->AllIncomeGeneratorSettings->TryGetGenerator(building.IncomeGeneratorSettingsAddress));
        }
        EXPECT_EQ(flags, event.AllRewardData.size()) << event.LTEID;
        EXPECT_EQ(event.PreviewIndexRewards.size(), 4u) << "the tab has room for so many";
        const SystemUnlockingSettings& unlocks = *settings->SystemUnlockingSettings;
        EXPECT_TRUE(unlocks.UnlockAllSystems &&
                    !std::ranges::count(unlocks.AllSystemsForcedLocked, SystemUnlockingTypes::LTE))
            << "nobody could leave " << event.LTEID;
    }
    EXPECT_EQ(log.text(), "");
}

TEST_F(LevelContent, GetTheirNumbersFromThePlan) {
    const ContentFolder content{{"Plan.json", R"({"type": "LevelPlan",
        "Legend": {"o": {"Obstacle": {}}, "s": {"Obstacle": {"LevelIndex": -2}},
                   "c": {"Obstacle": {"ObstacleRewardType": "ChestTier6"}},
                   "F": {"IncomeGenerator": {}}, "G": {"Gate": {"Size": {"x": 5, "z": 2}}}},
        "Levels": {"Fork": {"Gates": [6, 16], "RequiredCardLevel": 3, "BetterChests": 2, "GateCard": "Mallet"},
                   "Short": {"Gates": [1]}}})"},
                                {"Fork.json", R"({"type": "LevelLayout", "Plan": "Plan", "Map": [
        ".GGGGG.", ".GGGGG.", "os.....", "c.....F", ".......", ".......", ".GGGGG.", ".GGGGG.", "o......", "o......", "os....."]})"},
                                {"Short.json", R"({"type": "LevelLayout", "Plan": "Plan"})"},
                                {"Stray.json", R"({"type": "LevelLayout", "Plan": "Plan"})"}};
    const LevelLayout& level = *Asset<LevelLayout>("Fork");
    std::vector<int> toughness;
    for (const ObstacleGridObject& obstacle : level.Obstacles) toughness.push_back(obstacle.LevelIndex);
    EXPECT_EQ(toughness, (std::vector{0, 0, 2, 4, 6, 11, 9}));
    EXPECT_EQ(level.Obstacles[4].ObstacleRewardType, ObstacleRewardTypes::ChestTier7);
    EXPECT_EQ(level.Gates[1].LevelIndex, 16);
    EXPECT_EQ(level.Gates[0].ForceUnlockCardID + "," + level.Gates[1].ForceUnlockCardID, "Mallet,");
    EXPECT_EQ(level.IncomeGenerators[0].RequiredCardLevel, 3);
    EXPECT_EQ(level.IncomeGenerators[0].IncomeGeneratorVariation, IncomeGeneratorVariationTypes::Standard_Right);
    EXPECT_EQ(log.text(), "");

    Asset<LevelLayout>("Short").get();
    Asset<LevelLayout>("Stray").get();
    EXPECT_TRUE(log.has("Plan has numbers for 1 gates, the map has 0")) << log.text();
    EXPECT_TRUE(log.has("Plan has no numbers for this level")) << log.text();
}

TEST_F(LevelContent, OneThatCannotBeFinishedIsFoundOut) {
    const LevelThemeVisuals& looks = *campaign.VisualLayout;
    const auto problemsWith = [&](void (*spoil)(LevelLayout&)) {
        const LevelLayout& sound = *campaign.levels[1];
        LevelLayout level;
        level.Barriers = sound.Barriers;
        level.IncomeGenerators = sound.IncomeGenerators;
        level.Gates = sound.Gates;
        spoil(level);
        for (const GridObject* thing : level.AllMapObjects()) thing->RefreshGridPositionInfo();
        return LevelCheck{level, looks}.run();
    };
    const std::pair<void (*)(LevelLayout&), const char*> cases[] = {
        {[](LevelLayout& level) { level.Barriers[0].IdPos = {0, 1}, level.Barriers[0].Size = {7, 1}; }, "out of reach"},
        {[](LevelLayout& level) {  // a wall next to a building, up to the gate
             const GridVector building = level.IncomeGenerators[0].IdPos;
             level.Barriers.push_back(level.Barriers[0]);
             level.Barriers.back().IdPos = {building.x == 0 ? 2 : building.x - 1, 0};
             level.Barriers.back().Size = {1, level.Gates[0].IdPos.z};
         },
         "out of reach"},
        {[](LevelLayout& level) { level.Barriers[0].IdPos.z = level.Gates[0].IdPos.z + 3; }, "no room for workers"},
        {[](LevelLayout& level) { level.IncomeGenerators[0].RequiredCardRarity = CardRarityTypes::Epic; }, "no card"},
        {[](LevelLayout& level) { level.Gates[0].IsFinalGate = true; }, "only the deepest gate is final"},
        {[](LevelLayout& level) { level.IncomeGenerators[0].IdPos.z += 2; }, "a building stands in a gate's rows"},
    };
    for (const auto& [spoil, problem] : cases)
        EXPECT_NE(problemsWith(spoil).find(problem), std::string::npos) << problem;
}
