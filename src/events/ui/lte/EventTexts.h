#pragma once
#include "localisation/LocStruct.h"

struct RewardData;

// What all screens of an event say alike. Rewards belong to the main campaign, also where the event shows them.

LocStruct EventRewardText(const RewardData& reward);  // "1,200 Elixir", "Golden Chest", "×5"

// A popup explains a chest, cards of a rarity, and syrup. For other rewards nothing happens.
bool CanExplainEventReward(const RewardData& reward);
void ExplainEventReward(const RewardData& reward, bool forceMainGame = true);
