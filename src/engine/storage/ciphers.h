#pragma once
#include <string>
#include <string_view>

#include "engine/base/result.h"

// These functions hash, encrypt and decrypt bytes. Use toHex from codecs.h to print a hash.

std::string sha256(std::string_view bytes);  // returns 32 bytes
std::string md5(std::string_view bytes);     // returns 16 bytes; only for old formats, as MD5 is not secure

// How the last block is padded. With None, the data must consist of whole blocks. With Zeros, decryption keeps the
// zeros, because they may belong to the data.
enum class Padding { None = 1, Pkcs7, Zeros, AnsiX923, Iso10126 };

// AES-256 in CBC mode. The key has 32 bytes, the initialisation vector (IV) 16.
Result<std::string> encryptAes(std::string_view bytes, std::string_view key, std::string_view vector,
                               Padding padding = Padding::Pkcs7);
Result<std::string> decryptAes(std::string_view bytes, std::string_view key, std::string_view vector,
                               Padding padding = Padding::Pkcs7);
