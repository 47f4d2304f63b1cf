#pragma once
#include <cstdint>
#include <string_view>

// The number of a text, the same on every machine and in every version; 0 for an empty one.
int32_t Hash(std::string_view text);
