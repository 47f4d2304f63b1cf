#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

struct LevelLayout;

// The levels of a campaign, in the order in which they are played. A level's id is the name of its layout.
struct LevelLayoutSet : AssetObject, IDynamicConfig {
    std::vector<Asset<LevelLayout>> levels;
    Asset<struct LevelThemeVisuals> VisualLayout;  // how the things in the levels look
    // The model that rises behind the last gate of the last level. When empty, that level's own landmark rises there.
    std::string LastLandmark;

    int TotalLevels() const { return int(levels.size()); }
    std::string GetFirstLevelId() const;
    std::string GetLevelIdAtIndex(int index) const;     // Returns an empty text if there is no such level.
    std::string GetLevelAnalyticID(int index) const;    // Returns an empty text if there is no such level.
    int GetLevelIndexForId(std::string_view id) const;  // Ignores case. Returns -1 if no level has this id.
    int CountBuildingsAndGatesBefore(int index) const;  // Counts the buildings and gates of all levels before `index`.

    // Returns the level with this id, or the level that replaced it. Returns null, and writes to the log, if there is
    // neither.
    LevelLayout* GetLevel(std::string_view id) const;
    // Returns the level that a save names. For a new save that is the first level; for an unknown id, it is the level
    // whose number comes nearest.
    LevelLayout& GetSavedLevel(std::string_view id) const;
    int GetSavedLevelIndex(std::string_view id) const;  // Returns -1 for a new save.
    bool IsLastLevel(std::string_view id) const;
    std::string GetNextLevelId(std::string_view id) const;  // After the last level comes the last level again.
};
