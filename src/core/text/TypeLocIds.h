#pragma once
#include "core/text/LocID.h"
#include "core/types/EventTypes.h"
#include "core/types/Rarities.h"

// The texts that name rarities, leaderboard brackets and places. Cards, outfits and Wumbles have their own texts for
// rarities, as some languages need a different word for each.

LocID CardRarityLocIds(CardRarityTypes rarity);
LocID OutfitRarityLocIds(CardRarityTypes rarity);
LocID MetaWumbleRarityLocIds(MetaWumbleRarityTypes rarity);
// These texts also contain a number, such as "12 rare". Their parameters are the rarity's icon and the number.
LocID NumCardRarityLocIds(CardRarityTypes rarity);
LocID NumMetaWumbleRarityLocIds(MetaWumbleRarityTypes rarity);

LocID GetBracketLocID(LeaderboardBracketTypes bracket);  // throws an Error for CantClassify
LocID GetLeaderboardPlacement(int placement);            // counted from 1
