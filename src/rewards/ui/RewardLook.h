#pragma once
#include "ui/widgets/tiles/RewardTile.h"

struct DisplayValues;
struct RewardConsumable;
struct RewardData;
struct RewardResults;

// The icon and amount of any reward, as the campaign that is being played shows it, or the one that is named.
//
// Before it is given, what is not yet certain is shown as it was promised: "10m" of income, "4-8", a card of a rarity.
RewardLook LookOf(const RewardData& reward, std::string_view campaign = "");
RewardLook LookOf(const RewardResults& results);  // what it came to

DisplayValues ScaledItemsOf(const RewardConsumable& items);  // as many as the player's test group will really get
