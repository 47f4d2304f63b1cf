#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/Trimmed.h"
#include "core/util/FunctionRef.h"

std::vector<std::string_view> SplitText(std::string_view text, std::string_view separator);  // without empty parts
std::optional<int> ParseWholeNumber(std::string_view text);  // white space around it does not matter

// These functions count characters, not bytes, so that no text is cut within a character.
size_t CharacterCount(std::string_view text);
std::string_view FirstCharacters(std::string_view text, size_t count);

// Removes all parts in brackets: "f(x) g(y)" becomes "f g".
std::string RemoveInsideTag(std::string text, char opening, char closing);
// Replaces each part in brackets, together with its brackets, by what `modify` returns for the text between them. Parts
// within other parts come first.
std::string ModifyTags(std::string text, char opening, char closing, FunctionRef<std::string(std::string_view)> modify);
// Returns the last place of `wanted` that is outside all brackets, or -1. Searches backwards from `startingIndex`, or
// from the end if that is -1. With `occurrences` 2 it returns the second place that it finds, and so on.
int FindLastIndexNotInsideTag(std::string_view text, char wanted, std::string_view opening, std::string_view closing,
                              int startingIndex, int occurrences);
