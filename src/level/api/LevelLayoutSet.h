#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

struct LevelLayout;

// The levels of a campaign, in the order in which they are played. A level's id is the name of its layout.
struct LevelLayoutSet : AssetObject, IDynamicConfig {
    std::vector<Asset<LevelLayout>> levels;
    Asset<struct LevelThemeVisuals> VisualLayout;  // the prefabs for the objects in the levels
    // The landmark model behind the final gate of the last level. If empty, that level's own landmark is used.
    std::string LastLandmark;

    int TotalLevels() const { return int(levels.size()); }
    std::string GetFirstLevelId() const;
    std::string GetLevelIdAtIndex(int index) const;     // Returns an empty string if there is no such level.
    std::string GetLevelAnalyticID(int index) const;    // Returns an empty string if there is no such level.
    int GetLevelIndexForId(std::string_view id) const;  // Ignores case. Returns -1 if no level has this id.
    int CountBuildingsAndGatesBefore(int index) const;  // Counts the buildings and gates of all levels before `index`.

    // Returns the level with this ID, or the level that replaced it. If there is neither, logs an error and returns
    // null.
    LevelLayout* GetLevel(std::string_view id) const;
    // Returns the level for an ID from a save. Falls back to the first level if the ID is empty, as in a new save, and
    // to the level with the closest number if the ID is unknown.
    LevelLayout& GetSavedLevel(std::string_view id) const;
    int GetSavedLevelIndex(std::string_view id) const;  // Returns -1 if the ID is empty, as in a new save.
    bool IsLastLevel(std::string_view id) const;
    std::string GetNextLevelId(std::string_view id) const;  // For the last level, returns its own ID.
};
