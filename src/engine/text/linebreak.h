#pragma once
#include <string_view>

// Returns whether a line may break before the character at index `at`. Lines may break at spaces, after hyphens, and
// between Japanese or Chinese characters unless that separates punctuation from its word. Korean breaks at spaces.
bool mayBreakBefore(std::u32string_view text, size_t at);

// Returns whether a line may break before `at` without splitting a phrase. Japanese and Chinese have no spaces: their
// phrases end at punctuation and, in Japanese, usually also where hiragana (a particle or word ending) is followed by
// another script.
bool mayBreakBetweenPhrases(std::u32string_view text, size_t at);

// Returns whether a character is a space. Spaces at the end of a line do not count towards its width.
bool isSpace(char32_t character);
