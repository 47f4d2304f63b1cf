#pragma once
#include "engine/data/content.h"

// Numbers as designers write them: a list, or a text with one number on each line.
struct ValueLines {
    std::vector<double> Values;

    int MaxLevel() const { return int(Values.size()); }
    double GetValues(int levelIndex) const;  // an index out of range gives the first or the last; 0 when there are none
};
FIELD_FORM(ValueLines)

// A number for each level, in a file of its own.
struct ValueDefinition : AssetObject {
    ValueLines StatValueDefinitions;

    int MaxLevel() const { return StatValueDefinitions.MaxLevel(); }
    double GetValues(int levelIndex) const { return StatValueDefinitions.GetValues(levelIndex); }
};
