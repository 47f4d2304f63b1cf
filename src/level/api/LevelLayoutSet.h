#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

struct LevelLayout;

// The levels of a campaign, in the order in which they are played. A level's id is the name of its layout.
struct LevelLayoutSet : AssetObject, IDynamicConfig {
    std::vector<Asset<LevelLayout>> levels;
    Asset<struct LevelThemeVisuals> VisualLayout;  // how their things look
    // The model that rises behind the last level's last gate; without one, it is that level's own.
    std::string LastLandmark;

    int TotalLevels() const { return int(levels.size()); }
    std::string GetFirstLevelId() const;
    std::string GetLevelIdAtIndex(int index) const;     // empty outside the campaign
    std::string GetLevelAnalyticID(int index) const;    // empty there too
    int GetLevelIndexForId(std::string_view id) const;  // in capital or small letters; -1 when there is none
    int CountBuildingsAndGatesBefore(int index) const;  // on the levels before that one

    // That level or the one that took its place. Null, and a line in the log, when there is neither.
    LevelLayout* GetLevel(std::string_view id) const;
    // The level that a save names. The first one for a new save; for a level that this build does not know, the one
    // whose number comes nearest.
    LevelLayout& GetSavedLevel(std::string_view id) const;
    bool IsLastLevel(std::string_view id) const;
    std::string GetNextLevelId(std::string_view id) const;  // after the last level comes the last again
};
