#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// These functions parse a value, independently of the locale. They return false if the text is invalid; `value` is then
// unspecified. White space around numbers and bools is ignored.
bool ParseValue(std::string_view text, int32_t& value);
bool ParseValue(std::string_view text, float& value);
bool ParseValue(std::string_view text, double& value);
bool ParseValue(std::string_view text, bool& value);  // accepts "true" and "false", ignoring case
bool ParseValue(std::string_view text, std::string& value);
