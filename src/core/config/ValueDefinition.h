#pragma once
#include "engine/data/content.h"

// A number for each level. Content files store a list, or a string with one number per line.
struct ValuesPerLevel {
    std::vector<double> Values;

    int MaxLevel() const { return int(Values.size()); }
    double GetValues(int levelIndex) const;  // clamps the index; returns 0 if there are no values
};
JSON_CONVERTER(ValuesPerLevel)

// An asset file with a number for each level.
struct ValueDefinition : AssetObject {
    ValuesPerLevel StatValueDefinitions;

    int MaxLevel() const { return StatValueDefinitions.MaxLevel(); }
    double GetValues(int levelIndex) const { return StatValueDefinitions.GetValues(levelIndex); }
};
