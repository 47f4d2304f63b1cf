#pragma once
#include <utility>

#include "core/util/Random.h"

// Choosing from lists by chance.

// So many different elements of a list in random order, or all of them. The caller's generator stays as it is.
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

// One of several items that have a Weight each, the heavier the likelier; null when there is none.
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

// Reorders a list so that of three or more its first and last elements change their places for certain.
template <class Item>
void Shuffle(std::vector<Item>& items) {
    const int last = int(items.size()) - 1;
    if (last < 1) return;
    if (last == 1) return std::swap(items[0], items[1]);
    for (int i = last; i > 1; --i) std::swap(items[i], items[GameRandom->Range(1, i)]);
    std::swap(items[0], items[GameRandom->Range(1, last)]);
}
