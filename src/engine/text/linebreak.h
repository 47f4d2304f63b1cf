#pragma once
#include <string_view>

// Returns whether a line of text may end before the character `at`. Lines may end at spaces, after hyphens, and between
// Japanese and Chinese characters unless punctuation would be torn from its word. Korean breaks at spaces.
bool mayBreakBefore(std::u32string_view text, size_t at);

// Returns whether a line that ends before `at` also leaves all phrases whole. Japanese and Chinese have no spaces;
// their phrases end with punctuation, and Japanese phrases also end after the syllables that inflect a word.
bool mayBreakBetweenPhrases(std::u32string_view text, size_t at);

// Whether a character is a space. Spaces at the end of a line take no room.
bool isSpace(char32_t character);
