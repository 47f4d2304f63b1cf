#pragma once
#include <vector>

#include "engine/data/fields.h"

// A key-value pair. Content files store a map as a list of these.
template <class Key, class Value>
struct GenericMapping {
    Key key{};
    Value value{};
    FIELDS(key, value)
};

// Returns the value of the first mapping with this key, or `otherwise` if there is none.
template <class Mapping>
auto Get(const std::vector<Mapping>& mappings, const decltype(Mapping::key)& key,
         decltype(Mapping::value) otherwise = {}) {
    for (const Mapping& mapping : mappings) {
        if (mapping.key == key) return mapping.value;
    }
    return otherwise;
}
