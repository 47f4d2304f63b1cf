#pragma once
#include <utility>

#include "core/util/Random.h"

// Returns `count` random elements of a list without repeats, or all of them if there are fewer. Works on a copy of
// `random`, so the caller's generator does not advance. Without `random`, the seed comes from GameRandom.
template <class Item>
std::vector<Item> TakeRandom(const std::vector<Item>& list, int count, Random random = {}) {
    if (!random.Seeded()) random = Random(GameRandom->Range(1, INT32_MAX));
    std::vector<Item> remaining = list, picked;
    while (count-- > 0 && !remaining.empty()) {
        Item& item = remaining[random.NextInt(int(remaining.size()))];
        picked.push_back(item);
        item = remaining.back();
        remaining.pop_back();
    }
    return picked;
}

// Weighted random pick: the chance of each item is proportional to its Weight. Returns null if there are no items.
template <class Item>
const Item* GetDropTableItem(const std::vector<Item>& dropTableItems, Random& random) {
    float total = 0;
    for (const Item& item : dropTableItems) total += item.Weight;
    const float drawn = total * random.NextFloat();
    float sum = 0;
    for (const Item& item : dropTableItems) {
        if (drawn <= (sum += item.Weight)) return &item;
    }
    return nullptr;
}

// Shuffles a list so that neither the first nor the last element keeps its position. Lists of fewer than four elements
// are always reordered in the same way.
template <class Item>
void Shuffle(std::vector<Item>& items) {
    const int last = int(items.size()) - 1;
    if (last < 1) return;
    if (last == 1) return std::swap(items[0], items[1]);
    for (int i = last; i > 1; --i) std::swap(items[i], items[GameRandom->Range(1, i)]);
    std::swap(items[0], items[GameRandom->Range(1, last)]);
}
