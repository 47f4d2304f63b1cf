#pragma once
#include <algorithm>

#include "core/util/EnumValues.h"
#include "core/util/OrderedMap.h"
#include "core/util/Random.h"
#include "rewards/api/Copies.h"

// What a chest's summary has room for: so many kinds of cards, and as many of Wumbles.
inline constexpr int MAX_UNIQUE_ENTRIES = 8;

// The lowest rarities make room, but keep one kind each.
template <class Rarity>
void LimitUniqueEntries(OrderedMap<Rarity, int>& kinds) {
    int excess = -MAX_UNIQUE_ENTRIES;
    for (const auto& [rarity, count] : kinds) excess += count;
    for (const Rarity rarity : enumValues<Rarity>()) {
        int* count = kinds.Find(rarity);
        for (; excess > 0 && count && *count >= 2; --excess) --*count;
    }
}

// Shares copies out by chance: each entry gets some as long as there are any, and the last one what is left.
template <class Id>
void SpreadOver(std::vector<Copies<Id>>& entries, int copies) {
    for (Copies<Id>& entry : entries) {
        const int share = &entry == &entries.back() ? copies : std::min(copies, GameRandom->Range(1, copies));
        entry.Amount += share;
        copies -= share;
    }
}
