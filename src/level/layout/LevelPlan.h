#pragma once
#include "engine/data/content.h"
#include "level/layout/LevelMap.h"

// The Wumble that a magic obstacle requires.
struct MagicObstacleRequirement {
    int Wumble = 0;  // index of the Wumble in the campaign
    int Level = 1;   // the level that the Wumble must have reached
    FIELDS(Wumble, Level)
};

// Balancing values for one level, applied on top of its map.
struct LevelBalance {
    // The LevelIndex of each gate, nearest gate first. Rows between two gates are interpolated linearly, and rows
    // before the first gate start from 0.
    std::vector<int> Gates;
    int RequiredCardLevel = 1;  // the card level required to automate the level's buildings
    int BetterChests = 0;       // upgrades the chests in obstacles by this many tiers, up to the highest tier
    std::string GateCard;       // the card that the first gate unlocks, unless the player already has it
    std::vector<MagicObstacleRequirement> Bells;  // what each magic obstacle requires, nearest obstacle first
    FIELDS(Gates, RequiredCardLevel, BetterChests, GateCard, Bells)
};

// Data shared by the levels of a campaign: a legend for their maps, and a table of balancing values, so that the
// campaign can be tuned in one place.
struct LevelPlan : AssetObject {
    LegendEntries Legend;
    std::map<std::string, LevelBalance> Levels;  // balancing values by level ID

    // Applies the balancing values to a level whose map has been parsed. Returns an error message, or an empty string
    // on success.
    std::string ApplyTo(LevelLayout& layout);

protected:
    void Loaded(const Json& file, FieldReader& reader) override;

private:
    std::vector<Ref<LevelLayout>> _levels;  // the loaded levels that use the plan
};
