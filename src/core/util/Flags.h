#pragma once
#include "engine/data/fields.h"

// Defines the bitwise operators for an enum of bit flags. Put FLAGS(ChestTypes) after its ENUM.
#define FLAGS(Type)                                                                         \
    constexpr Type operator|(Type a, Type b) { return static_cast<Type>(int(a) | int(b)); } \
    constexpr Type operator&(Type a, Type b) { return static_cast<Type>(int(a) & int(b)); } \
    constexpr Type operator~(Type a) { return static_cast<Type>(~int(a)); }                 \
    constexpr Type& operator|=(Type& a, Type b) { return a = a | b; }                       \
    constexpr Type& operator&=(Type& a, Type b) { return a = a & b; }                       \
    constexpr bool Contains(Type set, Type flags) { return (set & flags) == flags; } /* all of them */
