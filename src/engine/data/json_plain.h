#pragma once

// Bytes that need neither escaping nor a UTF-8 check in a JSON string: ASCII from 0x20 on, except quotes and
// backslashes.
inline constexpr struct PlainCharacters {
    bool is[256] = {};
    constexpr PlainCharacters() {
        for (int c = 0x20; c < 0x80; ++c) is[c] = c != '"' && c != '\\';
    }
    bool operator()(char c) const { return is[static_cast<unsigned char>(c)]; }
} plain;
