#pragma once
#include <algorithm>
#include <functional>

// Stable insertion sort by a key, for short lists. Unlike std::stable_sort, it allocates no memory.
template <class List, class Key>
void SortStably(List& list, Key key) {
    for (auto next = list.begin(); next != list.end(); ++next)
        std::rotate(std::ranges::upper_bound(list.begin(), next, std::invoke(key, *next), {}, key), next, next + 1);
}
