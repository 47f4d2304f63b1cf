#pragma once
#include "engine/data/content.h"

// Numbers as designers write them: a list, or a text with one on each line.
struct ValueLines {
    std::vector<double> Values;

    int MaxLevel() const { return int(Values.size()); }
    double GetValues(int levelIndex) const;  // before the first and after the last, that one; 0 when there are none
};
FIELD_FORM(ValueLines)

// A number for each level, in a file of its own.
struct ValueDefinition : AssetObject {
    ValueLines StatValueDefinitions;

    int MaxLevel() const { return StatValueDefinitions.MaxLevel(); }
    double GetValues(int levelIndex) const { return StatValueDefinitions.GetValues(levelIndex); }
};
