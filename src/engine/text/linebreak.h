#pragma once
#include <string_view>

// Whether a line of text may end before its character `at`: at spaces, after hyphens, and between Japanese and
// Chinese characters unless punctuation would be torn from what it belongs to. Korean breaks at spaces.
bool mayBreakBefore(std::u32string_view text, size_t at);

// Whether two characters of a Japanese text belong so closely together that a line should rather end elsewhere.
// Phrases end with punctuation, or with a particle or verb ending in hiragana before other letters.
bool areOnePhrase(char32_t before, char32_t after);
bool isKana(char32_t character);  // which Chinese lacks, where all such places are alike

// Spaces at the end of a line take no room.
bool isSpace(char32_t character);
