#pragma once
#include "engine/data/content.h"
#include "level/layout/LevelMap.h"

// A level: what stands on its grid, and what is special about it. Its id is the name of its file.
struct LevelLayout : AssetObject {
    int LevelVersion = 0;            // lets analytics tell changed versions of the level apart
    std::string ReplacementLevelID;  // the level that this one has replaced; saves may still name it
    std::string BackgroundAddressableId;
    bool UsesFog = false;
    std::string FogToUse = "levels/lands/Fog";
    float BonusScrollDistance = 0;  // how far the camera goes beyond the last row

    std::vector<std::string> Map;  // what stands on the grid, as a picture; see LevelMap.h
    LevelLegend Legend;
    Asset<struct LevelPlan> Plan;  // has the rest of the legend, and the level's numbers
    // The things that the map shows.
    std::vector<GridObject> Barriers;
    std::vector<ObstacleGridObject> Obstacles;
    std::vector<IncomeGeneratorGridObject> IncomeGenerators;
    std::vector<GateGridObject> Gates;
    std::vector<MetaObstacleGridObject> MetaObstacles;

    int StartingBonusSecondsOfGold = 5;  // seconds of income that the player gets when entering for the first time
    // These replace the multipliers in ObstacleSettings where they are above 0.
    float StandardObstacleHealthMultiOverride = 0, CheckPointHealthMultiOverride = 0, EndGateHealthMultiOverride = 0,
          FactoryHealthMultiOverride = 0;
    // The rewards of obstacles of type Random.
    Asset<struct BasicObstacleRewardListSettings> BasicObstacleRewardListSettings;
    Asset<struct CoOpetitionRaceLevelSettings> CoOpetitionRaceSettings;
    Asset<struct BaseMiniGameSettings> MiniGameSettings;  // played after the level

    std::string Id() const { return name(); }
    std::string GetLevelAnalyticID() const;
    int GetTotalObjectCount() const;
    // Returns the barriers, gates, magic obstacles, buildings and obstacles, in this order.
    std::vector<const GridObject*> AllMapObjects() const;
    GridVector GetMaxGridLength() const;  // Returns the last column and the last row that anything covers.

protected:
    void Loaded(const Json& file, FieldReader& reader) override;
};
