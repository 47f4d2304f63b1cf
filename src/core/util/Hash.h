#pragma once
#include <cstdint>
#include <string_view>

// Returns a hash that is the same on every machine and in every version. An empty text gives 0.
int32_t Hash(std::string_view text);
