#pragma once

// Characters that need neither a check nor an escape in a quoted text: ASCII from the space on, without quote and
// backslash.
inline constexpr struct PlainCharacters {
    bool is[256] = {};
    constexpr PlainCharacters() {
        for (int c = 0x20; c < 0x80; ++c) is[c] = c != '"' && c != '\\';
    }
    bool operator()(char c) const { return is[static_cast<unsigned char>(c)]; }
} plain;
