#pragma once
#include <string>

#include "engine/base/result.h"

// The form of a save on the disk: unreadable at a glance, but no secret. Each UTF-16 unit is combined with a letter of
// the pass phrase, and the result is written as Base64.
std::string Scramble(std::string_view text, std::string_view passPhrase);
Result<std::string> Unscramble(std::string_view scrambled, std::string_view passPhrase);

// Replaces a file with the scrambled text. Without a pass phrase the old file stays, as nobody could read the new one.
Result<> WriteScrambled(const std::string& path, std::string_view text, std::string_view passPhrase);
