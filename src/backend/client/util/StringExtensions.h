#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/Trimmed.h"
#include "core/util/FunctionRef.h"

std::vector<std::string_view> SplitText(std::string_view text, std::string_view separator);  // without empty parts
std::optional<int> ParseWholeNumber(std::string_view text);  // white space around it does not matter

// Lengths count characters, not bytes, so that no text is cut within one.
size_t CharacterCount(std::string_view text);
std::string_view FirstCharacters(std::string_view text, size_t count);

// Removes all parts in brackets: "f(x) g(y)" becomes "f g".
std::string RemoveInsideTag(std::string text, char opening, char closing);
// Replaces each part, brackets included and the innermost first, by what `modify` makes of its inside.
std::string ModifyTags(std::string text, char opening, char closing, FunctionRef<std::string(std::string_view)> modify);
// Searches backwards from `startingIndex`, or from the end for -1. With `occurrences` 2 it returns the second place
// that it finds, and so on. Returns -1 when there are not so many.
int FindLastIndexNotInsideTag(std::string_view text, char wanted, std::string_view opening, std::string_view closing,
                              int startingIndex, int occurrences);
