#pragma once
#include "app/start/started_game.h"
#include "core/save/PlayerDataService.h"

// The game over a save, with a campaign of three small levels.
struct CampaignGame : StartedGame {
    explicit CampaignGame(const TemporaryFolder& data) : StartedGame(data) {
        addContent("levels/MainLevels.json", R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme",
            "levels": ["levels/First", "levels/Second", "levels/Third"]})");
        for (const char* name : {"First", "Second", "Third"}) {
            addContent(format("levels/{}.json", name),
                       R"({"type": "LevelLayout", "ReplacementLevelID": "Old)" + std::string(name) + R"(",
                "Map": ["#EEEEE#", "#EEEEE#", "o......"],
                "Legend": {"o": {"Obstacle": {}}, "#": {"Barrier": {}},
                           "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})");
        }
    }
    PlayerDataService& player() { return root.get<PlayerDataService>(); }
    CampaignData& campaign() { return *player().GetSaveData()->PlayerAccountData->MainCampaignData; }
};
