#pragma once
#include "engine/data/content.h"
#include "level/layout/LevelMap.h"

// The definition of a level: the objects on its grid, and its settings. The level's ID is the name of the file.
struct LevelLayout : AssetObject {
    int LevelVersion = 0;            // distinguishes versions of the level in analytics
    std::string ReplacementLevelID;  // ID of the level that this one replaces; old saves may still contain it
    std::string BackgroundAddressableId;
    bool UsesFog = false;
    std::string FogToUse = "levels/lands/Fog";
    float BonusScrollDistance = 0;  // extra rows that the camera can scroll at the end of the level

    std::vector<std::string> Map;  // the grid as ASCII art; see LevelMap.h
    LevelLegend Legend;
    Asset<struct LevelPlan> Plan;  // provides shared legend entries and the level's balancing values
    // The objects parsed from the map.
    std::vector<GridObject> Barriers;
    std::vector<ObstacleGridObject> Obstacles;
    std::vector<IncomeGeneratorGridObject> IncomeGenerators;
    std::vector<GateGridObject> Gates;
    std::vector<MetaObstacleGridObject> MetaObstacles;

    int StartingBonusSecondsOfGold = 5;  // seconds of income granted when the player first enters the level
    // Health multipliers. Values above 0 override the defaults.
    float StandardObstacleHealthMultiOverride = 0, CheckPointHealthMultiOverride = 0, EndGateHealthMultiOverride = 0,
          FactoryHealthMultiOverride = 0;
    // Rewards for obstacles whose reward type is Random.
    Asset<struct BasicObstacleRewardListSettings> BasicObstacleRewardListSettings;
    Asset<struct CoOpetitionRaceLevelSettings> CoOpetitionRaceSettings;
    Asset<struct BaseMiniGameSettings> MiniGameSettings;  // played after the level

    std::string Id() const { return name(); }
    std::string GetLevelAnalyticID() const;
    int GetTotalObjectCount() const;
    // Returns the barriers, gates, magic obstacles, buildings and obstacles, in this order.
    std::vector<const GridObject*> AllMapObjects() const;
    GridVector GetMaxGridLength() const;  // Returns the highest column and the highest row that any object covers.

protected:
    void Loaded(const Json& file, FieldReader& reader) override;
};
