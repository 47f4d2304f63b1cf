#pragma once
#include <gtest/gtest.h>

#include "core/save/data/AccountData.h"
#include "support/driver.h"

// The game with a campaign of three small levels. The test calls start() itself.
struct CampaignGame : Driver {
    explicit CampaignGame(ContentTexts changed = {})
        : Driver({.isNew = true, .content = withThreeLevels(std::move(changed)), .startsByHand = true}) {}
    CampaignData& campaign() { return *account().MainCampaignData; }

private:
    static ContentTexts withThreeLevels(ContentTexts files) {
        files.emplace("levels/MainLevels.json", R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme",
            "levels": ["levels/First", "levels/Second", "levels/Third"]})");
        for (const std::string name : {"First", "Second", "Third"}) {
            files.emplace("levels/" + name + ".json",
                          R"({"type": "LevelLayout", "ReplacementLevelID": "Old)" + name + R"(",
                "MiniGameSettings": "minigames/boards/Board1",
                "Map": ["#EEEEE#", "#EEEEE#", "o......"],
                "Legend": {"o": {"Obstacle": {}}, "#": {"Barrier": {}},
                           "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})");
        }
        return files;
    }
};
