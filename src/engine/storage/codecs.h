#pragma once
#include <string>
#include <string_view>

#include "engine/base/result.h"

// Other forms of texts and bytes, and back again.

std::string toHex(std::string_view bytes);  // lower case

std::string toBase64(std::string_view bytes);           // padded, on one line
Result<std::string> fromBase64(std::string_view text);  // white space does not matter

std::string gzip(std::string_view bytes);
// `limit` is how large the result may be, as a small file can unfold to fill the memory.
Result<std::string> gunzip(std::string_view bytes, size_t limit = 64 << 20);
