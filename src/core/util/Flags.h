#pragma once
#include "engine/data/fields.h"

// Lets the values of an enumeration, one bit each, be combined to a set: FLAGS(ChestTypes) after its ENUM.
#define FLAGS(Type)                                                                         \
    constexpr Type operator|(Type a, Type b) { return static_cast<Type>(int(a) | int(b)); } \
    constexpr Type operator&(Type a, Type b) { return static_cast<Type>(int(a) & int(b)); } \
    constexpr Type operator~(Type a) { return static_cast<Type>(~int(a)); }                 \
    constexpr Type& operator|=(Type& a, Type b) { return a = a | b; }                       \
    constexpr Type& operator&=(Type& a, Type b) { return a = a & b; }                       \
    constexpr bool Contains(Type set, Type flags) { return (set & flags) == flags; } /* all of them */
