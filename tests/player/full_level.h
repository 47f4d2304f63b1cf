#pragma once
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "support/driver.h"

// Runs the game in a level of 45 rows with 30 workers. Every other row is full of obstacles, `rows` rows in total (at
// most 21). The workers stand in the empty rows between them.
struct FullLevel : Driver {
    FullLevel(int rows, int levelIndex) : Driver({.content = levelFiles(rows, levelIndex)}) {
        for (int i = 0; i < 30; ++i)
            service<WorkerFactory>().CreateNewWorkerInstance(i % 9, RewardBoxTypes::None, {i % 7, i / 7 * 2}, -1, true);
        frameSeconds = 1.0 / 60;
        wait(20);  // until the object pools have reached their full size
    }
    size_t obstacles() { return service<ObstacleFactory>().RemainingObstaclesByList().size(); }

private:
    static ContentTexts levelFiles(int rows, int levelIndex) {
        std::string map = R"("#EEEEE#", "#EEEEE#")";
        for (int row = 42; row > 0; --row) map += row % 2 && row / 2 < rows ? R"(, "ooooooo")" : R"(, ".......")";
        ContentTexts files = oneLevel(map + format(R"(, "....... {}")", levelIndex));
        // Prevents requests for remote config, which would distort measurements of the level's frames.
        files["backend/TitleData.json"] = R"({"RemoteUpdateSettings": {"RUSRefreshSeconds": "3600"}})";
        return files;
    }
};
