#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/Trimmed.h"
#include "core/util/FunctionRef.h"

std::vector<std::string_view> SplitText(std::string_view text, std::string_view separator);  // skips empty parts
std::optional<int> ParseWholeNumber(std::string_view text);  // ignores surrounding white space

// These functions count characters, not bytes, so that UTF-8 text is never cut inside a character.
size_t CharacterCount(std::string_view text);
std::string_view FirstCharacters(std::string_view text, size_t count);

// Removes all parts in brackets: "f(x) g(y)" becomes "f g".
std::string RemoveInsideTag(std::string text, char opening, char closing);
// Replaces each bracketed part, including the brackets, with the result of `modify` for the text inside. Nested parts
// are replaced first.
std::string ModifyTags(std::string text, char opening, char closing, FunctionRef<std::string(std::string_view)> modify);
// Searches backwards for the character `wanted` outside all brackets, from `startingIndex` or, if that is -1, from the
// end. Returns the index of the n-th match, where n is `occurrences`, or -1 if there are fewer matches.
int FindLastIndexNotInsideTag(std::string_view text, char wanted, std::string_view opening, std::string_view closing,
                              int startingIndex, int occurrences);
