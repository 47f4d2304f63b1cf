#pragma once
#include <map>
#include <string>

#include "engine/living.h"

// Gives labels the texts of localisation/Loc_Strings.csv. It has one line for each key, and a column for each language;
// English is the only one yet.
class LocTable : public Living {
public:
    LocTable();

private:
    std::map<std::string, std::string, std::less<>> _texts;
};
