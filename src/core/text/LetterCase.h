#pragma once
#include <string_view>

#include "engine/data/fields.h"

// These functions know only the capitals A to Z and those with accents in Latin-1.
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
bool ContainsIgnoringCase(std::string_view text, std::string_view part);
std::string ToLowerCase(std::string_view text);

template <class Enum>
std::string LowerCaseName(Enum value) {
    return ToLowerCase(enumName(value));
}
