#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Reads a value from its text form, which is the same on every machine. Returns false when the text is anything else;
// `value` is then of no use. Blanks around numbers and bools do not matter.
bool ParseValue(std::string_view text, int32_t& value);
bool ParseValue(std::string_view text, float& value);
bool ParseValue(std::string_view text, double& value);
bool ParseValue(std::string_view text, bool& value);  // True or False, in any letter case
bool ParseValue(std::string_view text, std::string& value);
