#pragma once
#include <string>
#include <vector>

#include "support/driver.h"

// Returns a description of everything that is wrong in the level, such as two objects on one cell, a model away from
// its cell, or an idle worker next to an obstacle. Some of these states are normal while objects move, but a state that
// persists is a bug.
std::vector<std::string> disorderIn(const Driver& game);
