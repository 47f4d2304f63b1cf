#pragma once
#include <map>
#include <optional>

#include "level/api/ObstacleGridObject.h"

struct LevelLayout;

// A level as designers draw it: one character for each cell, with a legend that says what each stands for.
//
//     "Map": [
//         "#GGGGG#",       the far end
//         "#GGGGG#",
//         "ooo.FFo",
//         "o.oo FFo 3"     row 0, where the workers come from
//     ],
//     "Legend": {
//         "o": {"Obstacle": {}},
//         "F": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Fudge"}}, …
//     }
//
// A cell with a dot is free. What is larger than a cell shows its character in each cell that it covers. The number
// at the end of a row is added to the LevelIndex of everything from that row on, until a row has another number.

// What a character of the map stands for. One of these members is set.
struct LegendEntry {
    std::optional<GridObject> Barrier;
    std::optional<ObstacleGridObject> Obstacle;
    std::optional<IncomeGeneratorGridObject> IncomeGenerator;
    std::optional<GateGridObject> Gate;
    std::optional<MetaObstacleGridObject> MetaObstacle;
    FIELDS(Barrier, Obstacle, IncomeGenerator, Gate, MetaObstacle)
};
using LegendEntries = std::map<std::string, LegendEntry>;

// The legend of one level: the level's own entries and, for all other characters, those of its plan.
struct LevelLegend : LegendEntries {
    const LegendEntries* PlanEntries = nullptr;  // null if the level has no plan, and until its file has been read

    // Returns what a character stands for, or an empty entry if neither the level nor its plan says it.
    LegendEntry EntryOf(const std::string& sign) const;
    // Returns the level's own entry, so that a remote change can alter it. A level without one first gets a copy of the
    // plan's entry; the plan itself stays as it is.
    LegendEntry& operator[](const std::string& sign) { return try_emplace(sign, EntryOf(sign)).first->second; }
};

// Adds the things that the layout's map shows to the layout's lists, row by row from the first on. Mistakes are logged
// with their line.
void ReadLevelMap(LevelLayout& layout, const Json& file, FieldReader& reader);
