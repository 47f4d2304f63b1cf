#pragma once
#include <string>
#include <string_view>

#include "engine/base/result.h"

// These functions convert between bytes and texts, and pack and unpack data.

std::string toHex(std::string_view bytes);  // in lower case

std::string toBase64(std::string_view bytes);           // padded, on one line
Result<std::string> fromBase64(std::string_view text);  // ignores white space

std::string gzip(std::string_view bytes);
// Unpacks gzip data. The result may have at most `limit` bytes, as a small file could otherwise fill the memory.
Result<std::string> gunzip(std::string_view bytes, size_t limit = 64 << 20);
