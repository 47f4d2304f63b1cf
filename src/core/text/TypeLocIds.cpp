#include "core/text/TypeLocIds.h"

#include "engine/base/error.h"

LocID CardRarityLocIds(CardRarityTypes rarity) { return LocID("Rarity_" + enumName(rarity)); }
LocID OutfitRarityLocIds(CardRarityTypes rarity) { return LocID("OutfitRarity_" + enumName(rarity)); }
LocID MetaWumbleRarityLocIds(MetaWumbleRarityTypes rarity) { return LocID("WumbleRarity_" + enumName(rarity)); }
LocID NumCardRarityLocIds(CardRarityTypes rarity) { return LocID("NumRarity_" + enumName(rarity)); }
LocID NumMetaWumbleRarityLocIds(MetaWumbleRarityTypes rarity) { return LocID("NumWumbleRarity_" + enumName(rarity)); }

LocID GetBracketLocID(LeaderboardBracketTypes bracket) {
    if (bracket < LeaderboardBracketTypes::First || bracket > LeaderboardBracketTypes::Last) {
        throw Error("{} is out of range for the argument \"bracket\"", enumName(bracket));
    }
    return LocID("Bracket_" + enumName(bracket));
}

LocID GetLeaderboardPlacement(int placement) {
    if (placement < 1 || placement > 15) return GetBracketLocID(LeaderboardBracketTypes::Last);
    if (placement <= 3) return GetBracketLocID(LeaderboardBracketTypes(placement));
    return LocID("Placement_" + std::to_string(placement));
}
