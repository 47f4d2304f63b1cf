#pragma once
#include "engine/data/content.h"

// Numbers as designers write them: a list, or a text with one on each line.
struct ValueLines {
    std::vector<double> Values;
};
FIELD_FORM(ValueLines)

// A number for each level. What lies before the first level or after the last has that level's number.
struct ValueDefinition : AssetObject {
    ValueLines StatValueDefinitions;

    int MaxLevel() const { return int(StatValueDefinitions.Values.size()); }
    double GetValues(int levelIndex) const;  // 0 when there are no numbers
};
