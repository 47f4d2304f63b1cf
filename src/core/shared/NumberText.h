#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Numbers as texts, the same on every machine: a full stop before the decimals, commas between thousands.

// A whole number with a sign or none; blanks around it do not matter. False when the text is anything else.
bool ParseWhole(std::string_view text, int32_t& number);
