#pragma once
#include <string>

struct RewardConsumable;
struct RewardHolder;

// A reward in a few lines, for all printouts.
std::string FormatAllRewardsForDebugLog(const RewardHolder& holder);
float MinutesSkippedBy(const RewardConsumable& items);  // by all of them
