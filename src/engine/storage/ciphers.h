#pragma once
#include <string>
#include <string_view>

#include "engine/base/result.h"

// Digests and ciphers over bytes; toHex of codecs.h makes the usual text of a digest.

std::string sha256(std::string_view bytes);  // 32 bytes
std::string md5(std::string_view bytes);     // 16 bytes; for old formats, never for safety

// What fills up the last block. None wants whole blocks; Zeros stay in the deciphered text, as nothing tells them
// from its own.
enum class Padding { None = 1, Pkcs7, Zeros, AnsiX923, Iso10126 };

// AES-256 in CBC mode. The key has 32 bytes, the initial vector 16.
Result<std::string> encryptAes(std::string_view bytes, std::string_view key, std::string_view vector,
                               Padding padding = Padding::Pkcs7);
Result<std::string> decryptAes(std::string_view bytes, std::string_view key, std::string_view vector,
                               Padding padding = Padding::Pkcs7);
