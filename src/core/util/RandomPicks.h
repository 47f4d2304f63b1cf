#pragma once
#include <utility>

#include "core/util/Random.h"

// Functions that choose from lists by chance.

// Returns `count` elements of a list in random order, each at most once; all of them if there are fewer. The caller's
// generator stays as it is.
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

// Picks an item by chance. The greater its Weight, the likelier an item is picked. Null when there are no items.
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

// Reorders a list so that neither the first nor the last element keeps its place. Only lists of four or more elements
// get a random order.
template <class Item>
void Shuffle(std::vector<Item>& items) {
    const int last = int(items.size()) - 1;
    if (last < 1) return;
    if (last == 1) return std::swap(items[0], items[1]);
    for (int i = last; i > 1; --i) std::swap(items[i], items[GameRandom->Range(1, i)]);
    std::swap(items[0], items[GameRandom->Range(1, last)]);
}
