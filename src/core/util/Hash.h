#pragma once
#include <cstdint>
#include <string_view>

// Returns the hash of a text, which is the same on every machine and in every version; 0 for an empty text.
int32_t Hash(std::string_view text);
