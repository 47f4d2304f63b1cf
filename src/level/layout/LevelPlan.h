#pragma once
#include "engine/data/content.h"
#include "level/layout/LevelMap.h"

// What a magic obstacle asks for.
struct MagicObstacleNumbers {
    int Wumble = 0;  // its place among the campaign's, from 0
    int Level = 1;   // of that Wumble
    FIELDS(Wumble, Level)
};

// What makes a level harder or richer than its map says.
struct LevelNumbers {
    // The LevelIndex of each gate, the nearest first. The rows rise evenly from one to the next, and from 0 to the
    // first.
    std::vector<int> Gates;
    int RequiredCardLevel = 1;                // to automate its buildings
    int BetterChests = 0;                     // by so many tiers
    std::string GateCard;                     // is unlocked by its first gate, for whom no chest has had it
    std::vector<MagicObstacleNumbers> Bells;  // for each magic obstacle, the nearest first
    FIELDS(Gates, RequiredCardLevel, BetterChests, GateCard, Bells)
};

// What the levels of a campaign share: one legend for their maps, and one table of their numbers. So a level's own file
// is only a drawing, and a campaign is tuned in one place.
struct LevelPlan : AssetObject {
    std::map<std::string, LegendEntry> Legend;
    std::map<std::string, LevelNumbers> Levels;  // by their ids

    // Gives a level, whose map has been read, its numbers. Returns what does not fit; nothing if all is well.
    std::string ApplyTo(LevelLayout& layout) const;
};
