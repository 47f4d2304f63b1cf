#pragma once

// What may stand in a quoted text as it is and needs no further look: ASCII without controls, quote and backslash.
inline constexpr struct PlainCharacters {
    bool is[256] = {};
    constexpr PlainCharacters() {
        for (int c = 0x20; c < 0x80; ++c) is[c] = c != '"' && c != '\\';
    }
    bool operator()(char c) const { return is[static_cast<unsigned char>(c)]; }
} plain;
