#pragma once
#include <algorithm>

#include "core/util/EnumValues.h"
#include "core/util/OrderedMap.h"
#include "core/util/Random.h"
#include "rewards/api/Copies.h"

// The summary of a chest has room for this many kinds of cards, and for as many kinds of Wumbles.
inline constexpr int MAX_UNIQUE_ENTRIES = 8;

// Leaves out kinds until the summary has room for the rest. The lowest rarities lose kinds first, but each rarity keeps
// one.
template <class Rarity>
void LimitUniqueEntries(OrderedMap<Rarity, int>& kinds) {
    int excess = -MAX_UNIQUE_ENTRIES;
    for (const auto& [rarity, count] : kinds) excess += count;
    for (const Rarity rarity : enumValues<Rarity>()) {
        int* count = kinds.Find(rarity);
        for (; excess > 0 && count && *count >= 2; --excess) --*count;
    }
}

// Shares copies out at random: each entry gets some as long as there are any, and the last entry gets the rest.
template <class Id>
void SpreadOver(std::vector<Copies<Id>>& entries, int copies) {
    for (Copies<Id>& entry : entries) {
        const int share = &entry == &entries.back() ? copies : std::min(copies, GameRandom->Range(1, copies));
        entry.Amount += share;
        copies -= share;
    }
}
