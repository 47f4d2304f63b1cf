#pragma once
#include "core/text/LocID.h"
#include "core/types/EventTypes.h"
#include "core/types/Rarities.h"

// These functions return the text IDs for the names of rarities, leaderboard brackets and placements. Cards, outfits
// and Wumbles have separate texts for rarities, because some languages need a different word for each.

LocID CardRarityLocIds(CardRarityTypes rarity);
LocID OutfitRarityLocIds(CardRarityTypes rarity);
LocID MetaWumbleRarityLocIds(MetaWumbleRarityTypes rarity);
// These texts also contain a number, such as "12 rare". Their parameters are the rarity's icon and the number.
LocID NumCardRarityLocIds(CardRarityTypes rarity);
LocID NumMetaWumbleRarityLocIds(MetaWumbleRarityTypes rarity);

LocID GetBracketLocID(LeaderboardBracketTypes bracket);  // throws an Error for CantClassify
LocID GetLeaderboardPlacement(int placement);            // `placement` starts at 1
