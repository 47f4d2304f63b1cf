#pragma once
#include <string>
#include <string_view>

#include "engine/base/result.h"

// Text encodings for binary data, and gzip compression.

std::string toHex(std::string_view bytes);  // in lower case

std::string toBase64(std::string_view bytes);           // padded, on one line
Result<std::string> fromBase64(std::string_view text);  // ignores white space

std::string gzip(std::string_view bytes);
// Decompresses gzip data. Fails if the result has more than `limit` bytes, because a small file could otherwise fill
// the memory (a zip bomb).
Result<std::string> gunzip(std::string_view bytes, size_t limit = 64 << 20);
