#pragma once
#include "engine/data/content.h"
#include "level/layout/LevelMap.h"

// A level: what stands on its grid, and what is special about it. Its id is the name of its file.
struct LevelLayout : AssetObject {
    int LevelVersion = 0;            // counts changes that analytics have to tell apart
    std::string ReplacementLevelID;  // a level that this one took the place of: saves may still name it
    std::string BackgroundAddressableId;
    bool UsesFog = false;
    std::string FogToUse = "levels/lands/Fog";
    float BonusScrollDistance = 0;  // how far the camera goes beyond the last row

    std::vector<std::string> Map;  // what stands on the grid, as a picture; see LevelMap.h
    std::map<std::string, LegendEntry> Legend;
    Asset<struct LevelPlan> Plan;  // has the rest of the legend, and the level's numbers
    // What the map shows, one by one.
    std::vector<GridObject> Barriers;
    std::vector<ObstacleGridObject> Obstacles;
    std::vector<IncomeGeneratorGridObject> IncomeGenerators;
    std::vector<GateGridObject> Gates;
    std::vector<MetaObstacleGridObject> MetaObstacles;

    int StartingBonusSecondsOfGold = 5;  // of income, for whoever enters for the first time
    // Take the place of the multipliers in ObstacleSettings where they are above 0.
    float StandardObstacleHealthMultiOverride = 0, CheckPointHealthMultiOverride = 0, EndGateHealthMultiOverride = 0,
          FactoryHealthMultiOverride = 0;
    Asset<struct BasicObstacleRewardListSettings> BasicObstacleRewardListSettings;  // what Random obstacles pay
    Asset<struct CoOpetitionRaceLevelSettings> CoOpetitionRaceSettings;
    Asset<struct BaseMiniGameSettings> MiniGameSettings;  // played after the level

    std::string Id() const { return name(); }
    std::string GetLevelAnalyticID() const;
    int GetTotalObjectCount() const;
    // Barriers, gates, magic obstacles, generators, obstacles.
    std::vector<const GridObject*> AllMapObjects() const;
    GridVector GetMaxGridLength() const;  // the last column and the last row that anything covers

protected:
    void Loaded(const Json& file, FieldReader& reader) override;
};
