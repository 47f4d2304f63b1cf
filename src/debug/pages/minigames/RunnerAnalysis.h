#pragma once
#include <string>

struct RevUvoduzuSettings;

// Describes all ways through a track of the crowd runner: how large the crowd can be at each tile, and where it dies.
std::string AnalyseRunnerPaths(const RevUvoduzuSettings& track);
