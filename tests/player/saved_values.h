#pragma once
#include <map>
#include <string>

class Driver;

// The values in the save, by their path in the JSON tree. Values that change without any action of the player, such as
// statistics and timestamps, are left out.
using SavedValues = std::map<std::string, std::string>;
SavedValues savedValues(const Driver& game);
