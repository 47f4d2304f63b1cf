#pragma once
#include "engine/data/fields.h"

// Returns all values of an ENUM in declaration order.
template <class Enum>
const std::vector<Enum>& enumValues() {
    static const std::vector<Enum> all = [] {
        std::vector<Enum> values;
        for (const EnumName& each : typeOf<Enum>().values) values.push_back(static_cast<Enum>(each.value));
        return values;
    }();
    return all;
}
