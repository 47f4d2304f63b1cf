#pragma once
#include <string_view>
#include <type_traits>

// A name as a number, for what code names again and again: parameters and states of animators. A text becomes one
// wherever it is expected: animator.setBool("Hitting", true).
struct NameHash {
    int value = 0;

    constexpr NameHash() = default;
    constexpr NameHash(int value) : value(value) {}
    template <class Text>
    requires std::is_convertible_v<Text, std::string_view>
    constexpr NameHash(const Text& name) {
        unsigned hash = 2166136261u;  // FNV-1a
        for (char letter : std::string_view(name)) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
        value = static_cast<int>(hash);
    }
    constexpr operator int() const { return value; }
};
