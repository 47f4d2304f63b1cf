#pragma once
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "support/driver.h"

// The whole game in a level of 45 rows with thirty workers.
// Every other row is full of sweets, `rows` of them; the workers stand between, on both sides of what they dig at.
struct FullLevel : Driver {
    FullLevel(int rows, int levelIndex) : Driver({.content = levelFiles(rows, levelIndex)}) {
        for (int i = 0; i < 30; ++i)
            service<WorkerFactory>().CreateNewWorkerInstance(i % 9, RewardBoxTypes::None, {i % 7, i / 7 * 2}, -1, true);
        frameSeconds = 1.0 / 60;
        wait(20);  // until the pools have grown
    }
    size_t obstacles() { return service<ObstacleFactory>().RemainingObstaclesByList().size(); }

private:
    static ContentTexts levelFiles(int rows, int levelIndex) {
        std::string map = R"("#EEEEE#", "#EEEEE#")";
        for (int row = 42; row > 0; --row) map += row % 2 && row / 2 < rows ? R"(, "ooooooo")" : R"(, ".......")";
        ContentTexts files = oneLevel(map + format(R"(, "....... {}")", levelIndex));
        // Asking the backend for news is no part of what a frame of the level costs.
        files["backend/TitleData.json"] = R"({"RemoteUpdateSettings": {"RUSRefreshSeconds": "3600"}})";
        return files;
    }
};
