#pragma once
#include <map>
#include <optional>

#include "level/api/ObstacleGridObject.h"

struct LevelLayout;

// Designers draw a level's map as ASCII art: one symbol per cell, with a legend that defines the symbols.
//
//     "Map": [
//         "#GGGGG#",       the far end
//         "#GGGGG#",
//         "ooo.FFo",
//         "o.ooFFo 3"      row 0, where the workers come from
//     ],
//     "Legend": {
//         "o": {"Obstacle": {}},
//         "F": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Fudge"}}, …
//     }
//
// A dot is a free cell. An object larger than one cell repeats its symbol in every cell that it covers. A number at the
// end of a row is added to the LevelIndex of the obstacles from that row on, up to the next row with a number.

// The object that a map symbol stands for. One of the members is set.
struct LegendEntry {
    std::optional<GridObject> Barrier;
    std::optional<ObstacleGridObject> Obstacle;
    std::optional<IncomeGeneratorGridObject> IncomeGenerator;
    std::optional<GateGridObject> Gate;
    std::optional<MetaObstacleGridObject> MetaObstacle;
    FIELDS(Barrier, Obstacle, IncomeGenerator, Gate, MetaObstacle)
};
using LegendEntries = std::map<std::string, LegendEntry>;

// Maps a level's map symbols to objects. The level's own entries override those of its plan.
struct LevelLegend : LegendEntries {
    const LegendEntries* PlanEntries = nullptr;  // null if the level has no plan or has not been loaded yet

    // Returns the entry for a symbol, or an empty entry if neither the level nor its plan defines the symbol.
    LegendEntry EntryOf(const std::string& sign) const;
    // Returns the level's own entry, which remote config can then modify. If the level has none, copies the plan's
    // entry first, so that the plan stays unchanged.
    LegendEntry& operator[](const std::string& sign) { return try_emplace(sign, EntryOf(sign)).first->second; }
};

// Parses the layout's map and adds its objects to the layout's lists, row by row from the nearest. Errors are logged
// with their line.
void ReadLevelMap(LevelLayout& layout, const Json& file, FieldReader& reader);
