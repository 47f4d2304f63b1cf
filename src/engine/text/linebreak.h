#pragma once
#include <string_view>

// Whether a line of text may end before its character `at`: at spaces, after hyphens, and between Japanese and
// Chinese characters unless punctuation would be torn from what it belongs to. Korean breaks at spaces.
bool mayBreakBefore(std::u32string_view text, size_t at);

// Whether a line may also end there without tearing a phrase. Japanese and Chinese have no spaces; their phrases end
// with punctuation, and Japanese ones where the syllables that bend a word are over.
bool mayPartBefore(std::u32string_view text, size_t at);

// Spaces at the end of a line take no room.
bool isSpace(char32_t character);
