#pragma once
#include "level/gates/GateFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "support/driver.h"

// Runs the whole game with a campaign of three identical test levels, so that changes to the real levels do not affect
// the tests. The launcher works from the second level on, and delivers bonus boxes in the third.
struct SmallQuarry : Driver {
    static constexpr GridVector Plain{0, 3}, SecondPlain{1, 3}, ThirdPlain{2, 3}, Gems{3, 3}, Chest{4, 3}, Treat{5, 3};
    static constexpr GridVector Building{0, 4}, Checkpoint{1, 7}, FinalGate{1, 11};

    explicit SmallQuarry(Player player = {}) : Driver(withLevels(std::move(player))) {}

    void dig(GridVector cell) {
        auto& obstacles = service<ObstacleFactory>();
        obstacles.DestroyObstacle(cell);
        waitUntil("the obstacle breaks", [&] { return !obstacles.TryGetAtPosition(cell); });
    }
    GateInstance& gate(GridVector cell) const { return *service<GateFactory>().TryGetGateAtPosition(cell); }

private:
    static Player withLevels(Player player) {
        player.content["levels/MainLevels.json"] = R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme",
            "levels": ["levels/First", "levels/Second", "levels/Third"]})";
        player.content["levels/TestFog.json"] = "{}";
        player.content["levels/TestRewards.json"] = R"({"type": "BasicObstacleRewardListSettings", "BasicRewardList": [
            {"RewardType": "CurrencyInSeconds", "Value": 10},
            {"RewardType": "CurrencyRewardWithStageScaling", "CurrencyRewardType": "Gem"}]})";
        for (const char* name : {"First", "Second", "Third"}) {
            player.content[format("levels/{}.json", name)] = R"({
                "type": "LevelLayout", "MiniGameSettings": "minigames/boards/Board1", "UsesFog": true, "FogToUse": "levels/TestFog",
                "BasicObstacleRewardListSettings": "levels/TestRewards",
                "Map": ["#EEEEE#", "#EEEEE#", ".......", ".......", "#GGGGG#", "#GGGGG#", ".......",
                        "BB.....", "BB.....", "ooogct.", ".......", ".......", "......."],
                "Legend": {
                    "o": {"Obstacle": {}}, "#": {"Barrier": {}},
                    "g": {"Obstacle": {"ObstacleRewardType": "GemsSmall"}},
                    "c": {"Obstacle": {"ObstacleRewardType": "ChestTier3", "ForceOverrideScalingLevel": true, "OverrideScalingLevel": 12}},
                    "t": {"Obstacle": {"ObstacleRewardType": "TreatBoxB"}},
                    "B": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Fudge", "RequiredCardLevel": 2}},
                    "G": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "CheckPoint"}},
                    "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})";
        }
        return player;
    }
};
