#pragma once
#include <string_view>

#include "engine/data/fields.h"

// These functions only know the upper-case letters of Latin-1: A to Z and accented ones such as É.
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
bool ContainsIgnoringCase(std::string_view text, std::string_view part);
std::string ToLowerCase(std::string_view text);

template <class Enum>
std::string LowerCaseName(Enum value) {
    return ToLowerCase(enumName(value));
}
