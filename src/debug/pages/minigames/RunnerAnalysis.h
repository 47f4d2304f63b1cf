#pragma once
#include <string>

struct RevUvoduzuSettings;

// Returns a report on all paths through a track of the crowd runner: the smallest and largest possible crowd after each
// gate and fight, and the best and worst path. Deaths are never reported, because the sizes in GetPossiblePaths are at
// least 1.
std::string AnalyseRunnerPaths(const RevUvoduzuSettings& track);
