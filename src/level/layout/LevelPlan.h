#pragma once
#include "engine/data/content.h"
#include "level/layout/LevelMap.h"

// The Wumble that a magic obstacle asks for.
struct MagicObstacleRequirement {
    int Wumble = 0;  // the Wumble's place in the campaign, counted from 0
    int Level = 1;   // the level that the Wumble must have
    FIELDS(Wumble, Level)
};

// The numbers that make a level harder or richer than its map says.
struct LevelBalance {
    // The LevelIndex of each gate, the nearest first. In the rows between two gates, it rises evenly from one gate to
    // the next. Before the first gate, it rises from 0.
    std::vector<int> Gates;
    int RequiredCardLevel = 1;                    // the card level that automates the level's buildings
    int BetterChests = 0;                         // raises the chests in obstacles by this many tiers, up to the best
    std::string GateCard;                         // the card that the first gate unlocks, unless the player has it
    std::vector<MagicObstacleRequirement> Bells;  // for each magic obstacle, the nearest first
    FIELDS(Gates, RequiredCardLevel, BetterChests, GateCard, Bells)
};

// What the levels of a campaign share: one legend for their maps, and one table of their numbers. So a level's own file
// is only a drawing, and a campaign is tuned in one place.
struct LevelPlan : AssetObject {
    LegendEntries Legend;
    std::map<std::string, LevelBalance> Levels;  // the numbers of each level, by its id

    // Gives a level, whose map has been read, its numbers. Returns an error text, which is empty if all is well.
    std::string ApplyTo(LevelLayout& layout);

protected:
    void Loaded(const Json& file, FieldReader& reader) override;

private:
    std::vector<Ref<LevelLayout>> _levels;  // the loaded levels that use the plan
};
