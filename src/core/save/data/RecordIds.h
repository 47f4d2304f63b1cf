#pragma once
#include <algorithm>

#include "core/save/data/Record.h"

// Returns the lowest id, starting at 0, that none of the records uses.
template <class List>
int LowestFreeId(const List& records) {
    int id = 0;
    while (std::ranges::any_of(records, [id](const auto& record) { return record->Id == id; })) ++id;
    return id;
}

// Returns the first record with this Id; empty if there is none.
template <class T>
Saved<T> RecordWithId(const Records<T>& records, int id) {
    const auto found = std::ranges::find_if(records, [id](const auto& record) { return record->Id == id; });
    return found == records.end() ? Saved<T>() : Saved<T>(*found);
}
