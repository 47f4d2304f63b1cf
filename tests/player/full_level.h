#pragma once
#include "app/start/started_game.h"
#include "core/application/ServiceUtilities.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"

// The whole game in a level of 45 rows with thirty workers.
// Every other row is full of sweets, `rows` of them; the workers stand between, on both sides of what they dig at.
struct FullLevel : StartedGame {
    FullLevel(const TemporaryFolder& data, int rows, int levelIndex) : StartedGame(data) {
        std::string map = R"("#EEEEE#", "#EEEEE#")";
        for (int row = 42; row > 0; --row) map += row % 2 && row / 2 < rows ? R"(, "ooooooo")" : R"(, ".......")";
        map += format(R"(, "....... {}")", levelIndex);
        addContent("levels/MainLevels.json", R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme",
            "levels": ["levels/Full"]})");
        addContent("levels/Full.json", format(R"({{"type": "LevelLayout", "Map": [{}],
            "Legend": {{"o": {{"Obstacle": {{}}}}, "#": {{"Barrier": {{}}}},
                "E": {{"Gate": {{"Size": {{"x": 5, "z": 2}}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}}}}}})",
                                              map));
        start();
        auto& workers = ServiceUtilities::GetServiceItem<WorkerFactory>();
        for (int i = 0; i < 30; ++i)
            workers.CreateNewWorkerInstance(i % 9, RewardBoxTypes::None, {i % 7, i / 7 * 2}, -1, true);
        run(20);  // until the pools have grown
    }
    size_t obstacles() { return ServiceUtilities::GetServiceItem<ObstacleFactory>().RemainingObstaclesByList().size(); }
};
