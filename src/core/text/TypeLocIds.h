#pragma once
#include "core/text/LocID.h"
#include "core/types/EventTypes.h"
#include "core/types/Rarities.h"

// The texts that name rarities, leaderboard brackets and places. In some languages a rarity's name depends on what has
// it.

LocID CardRarityLocIds(CardRarityTypes rarity);
LocID OutfitRarityLocIds(CardRarityTypes rarity);
LocID MetaWumbleRarityLocIds(MetaWumbleRarityTypes rarity);
// The same with a number, "12 Rare": these texts take the rarity's icon and the number.
LocID NumCardRarityLocIds(CardRarityTypes rarity);
LocID NumMetaWumbleRarityLocIds(MetaWumbleRarityTypes rarity);

LocID GetBracketLocID(LeaderboardBracketTypes bracket);  // throws an Error for CantClassify
LocID GetLeaderboardPlacement(int placement);            // counted from 1
