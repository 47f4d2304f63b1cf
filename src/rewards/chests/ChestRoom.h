#pragma once
#include <algorithm>

#include "core/util/EnumValues.h"
#include "core/util/OrderedMap.h"
#include "core/util/Random.h"
#include "rewards/api/Copies.h"

// The maximum number of different cards in the summary of a chest. The same limit applies to Wumbles.
inline constexpr int MAX_UNIQUE_ENTRIES = 8;

// Reduces the number of different cards or Wumbles until they fit into the summary. Starts with the lowest rarity, but
// leaves at least one of each rarity.
template <class Rarity>
void LimitUniqueEntries(OrderedMap<Rarity, int>& kinds) {
    int excess = -MAX_UNIQUE_ENTRIES;
    for (const auto& [rarity, count] : kinds) excess += count;
    for (const Rarity rarity : enumValues<Rarity>()) {
        int* count = kinds.Find(rarity);
        for (; excess > 0 && count && *count >= 2; --excess) --*count;
    }
}

// Distributes the copies at random. Each entry gets some while there are any left, and the last one gets the rest.
template <class Id>
void SpreadOver(std::vector<Copies<Id>>& entries, int copies) {
    for (Copies<Id>& entry : entries) {
        const int share = &entry == &entries.back() ? copies : std::min(copies, GameRandom->Range(1, copies));
        entry.Amount += share;
        copies -= share;
    }
}
