#pragma once
#include <algorithm>

#include "core/util/EnumValues.h"
#include "core/util/OrderedMap.h"
#include "core/util/Random.h"
#include "rewards/api/Copies.h"

// What a chest's summary has room for: so many entries of cards, and as many of Wumbles. Copies that lose their entry
// go to others, so none is lost or added.
inline constexpr int MAX_UNIQUE_ENTRIES = 8;

// Some of the copies: at least one, and fewer than all where there are several.
inline int DrawShare(int copies) { return std::min(copies, GameRandom->Range(1, copies)); }

template <class Id>
void SpreadOver(std::vector<Copies<Id>>& entries, int copies) {
    for (Copies<Id>& entry : entries) {
        const int share = &entry == &entries.back() ? copies : DrawShare(copies);
        entry.Amount += share;
        copies -= share;
    }
}

// Entries beyond the limit are shared out among the others of their rarity, the lowest rarities first.
template <class Rarity, class Id>
void LimitUniqueEntries(OrderedMap<Rarity, std::vector<Copies<Id>>>& rolled) {
    int excess = -MAX_UNIQUE_ENTRIES;
    for (const auto& [rarity, entries] : rolled) excess += int(entries.size());
    for (const Rarity rarity : enumValues<Rarity>()) {
        std::vector<Copies<Id>>* entries = rolled.Find(rarity);
        for (; excess > 0 && entries && entries->size() >= 2; --excess) {
            const auto dropped = entries->begin() + GameRandom->NextInt(int(entries->size()));
            const int copies = dropped->Amount;
            entries->erase(dropped);
            SpreadOver(*entries, copies);
        }
    }
}
