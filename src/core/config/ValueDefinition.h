#pragma once
#include "engine/data/content.h"

// Numbers as designers write them: a list, or a text with one number on each line.
struct ValuesPerLevel {
    std::vector<double> Values;

    int MaxLevel() const { return int(Values.size()); }
    double GetValues(int levelIndex) const;  // an index out of range gives the first or the last; 0 when there are none
};
JSON_CONVERTER(ValuesPerLevel)

// A number for each level, in a file of its own.
struct ValueDefinition : AssetObject {
    ValuesPerLevel StatValueDefinitions;

    int MaxLevel() const { return StatValueDefinitions.MaxLevel(); }
    double GetValues(int levelIndex) const { return StatValueDefinitions.GetValues(levelIndex); }
};
