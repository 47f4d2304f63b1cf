#pragma once
#include <algorithm>
#include <functional>

// Sorts a short list by a key, and leaves elements with equal keys in their order. Unlike std::stable_sort it allocates
// nothing.
template <class List, class Key>
void SortStably(List& list, Key key) {
    for (auto next = list.begin(); next != list.end(); ++next)
        std::rotate(std::ranges::upper_bound(list.begin(), next, std::invoke(key, *next), {}, key), next, next + 1);
}
