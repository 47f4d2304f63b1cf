#pragma once
#include <cstddef>
#include <utility>

// Appends to a list that would grow for as long as the game runs; only the newest 200 stay.
template <class List>
void AddAsNewest(List& list, typename List::value_type entry) {
    constexpr size_t mostEntries = 200;
    if (list.size() >= mostEntries) list.erase(list.begin());
    list.push_back(std::move(entry));
}
