#pragma once
#include <cstddef>
#include <string_view>
#include <type_traits>

// A hashed name, for names that are looked up often, such as animator parameters and states. Strings convert to it
// implicitly: animator.setBool("Hitting", true).
struct NameHash {
    int value = 0;
    const char* text = nullptr;  // the name if it was a string literal, otherwise null; used in error messages

    constexpr NameHash() = default;
    constexpr NameHash(int value) : value(value) {}
    template <size_t length>
    constexpr NameHash(const char (&literal)[length]) : value(of(literal)), text(literal) {}
    template <class Text>
        requires std::is_convertible_v<Text, std::string_view>
    constexpr NameHash(const Text& name) : value(of(name)) {}
    constexpr operator int() const { return value; }

    // 32-bit FNV-1a.
    static constexpr int of(std::string_view name) {
        unsigned hash = 2166136261u;
        for (char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
        return static_cast<int>(hash);
    }
};
