#pragma once
#include <map>
#include <string>

class Driver;

// What the player has: each value of the save by its way through the tree, without what every game counts, earns or
// notes for itself.
using SavedValues = std::map<std::string, std::string>;
SavedValues savedValues(const Driver& game);
