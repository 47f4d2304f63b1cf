#pragma once
#include <cstddef>
#include <utility>

// Appends an entry, and removes the oldest one if the list is full. Use this for lists that would otherwise grow for as
// long as the game runs.
template <class List>
void AddAsNewest(List& list, typename List::value_type entry, size_t mostEntries = 200) {
    if (list.size() >= mostEntries) list.erase(list.begin());
    list.push_back(std::move(entry));
}
