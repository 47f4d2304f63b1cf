#pragma once
#include <string>

#include "engine/base/result.h"

// These functions obfuscate saves on disk; this is not secure encryption. Each UTF-16 code unit is XORed with a
// character of the pass phrase, and the result is encoded as Base64.
std::string Scramble(std::string_view text, std::string_view passPhrase);
Result<std::string> Unscramble(std::string_view scrambled, std::string_view passPhrase);

// Replaces a file with the scrambled text. Without a pass phrase, fails and leaves the old file in place.
Result<> WriteScrambled(const std::string& path, std::string_view text, std::string_view passPhrase);
