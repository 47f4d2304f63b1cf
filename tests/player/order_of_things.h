#pragma once
#include <string>
#include <vector>

#include "support/driver.h"

// What is out of place in the level, in words: two on one cell, somebody who is seen elsewhere or stands idle beside
// work, gold under a foot. While things move there may be something; what lasts is a fault.
std::vector<std::string> disorderIn(const Driver& game);
