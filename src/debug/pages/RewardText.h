#pragma once
#include <string>

struct RewardHolder;

// A reward in a few lines, for all printouts.
std::string FormatAllRewardsForDebugLog(const RewardHolder& holder);
