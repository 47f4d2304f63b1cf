#include "engine/storage/ciphers.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

#include "engine/base/error.h"

static constexpr size_t blockSize = 16;

static const unsigned char* data(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}
static unsigned char* data(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

static std::string digest(std::string_view bytes, const EVP_MD* kind) {
    std::string result(size_t(EVP_MD_get_size(kind)), '\0');
    if (!EVP_Digest(bytes.data(), bytes.size(), data(result), nullptr, kind, nullptr)) {
        throw Error("The system's OpenSSL refuses to make a digest");
    }
    return result;
}

std::string sha256(std::string_view bytes) { return digest(bytes, EVP_sha256()); }
std::string md5(std::string_view bytes) { return digest(bytes, EVP_md5()); }

// Encrypts or decrypts whole blocks.
static Result<std::string> runAes(std::string_view blocks, std::string_view key, std::string_view vector,
                                  bool encrypt) {
    if (key.size() != 32 || vector.size() != blockSize) return fail("An AES key has 32 bytes and its vector 16");
    if (blocks.size() % blockSize || blocks.size() > INT_MAX)
        return fail("This length does not fit the cipher's blocks");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(blocks.size(), '\0');
    int size = 0;
    if (!EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, data(key), data(vector), encrypt) ||
        !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
        !EVP_CipherUpdate(context.get(), data(result), &size, data(blocks), int(blocks.size()))) {
        return fail("The system's OpenSSL refuses to run AES");
    }
    return result;
}

Result<std::string> encryptAes(std::string_view bytes, std::string_view key, std::string_view vector, Padding padding) {
    std::string padded(bytes);
    const size_t missing = blockSize - bytes.size() % blockSize;  // a full block if the length already fits
    switch (padding) {
        case Padding::None: break;
        case Padding::Pkcs7: padded.append(missing, char(missing)); break;
        case Padding::Zeros: padded.append(missing % blockSize, '\0'); break;
        case Padding::AnsiX923:
        case Padding::Iso10126:
            padded.append(missing, '\0');
            if (padding == Padding::Iso10126) RAND_bytes(data(padded) + bytes.size(), int(missing));
            padded.back() = char(missing);
            break;
    }
    return runAes(padded, key, vector, true);
}

Result<std::string> decryptAes(std::string_view bytes, std::string_view key, std::string_view vector, Padding padding) {
    Result<std::string> result = runAes(bytes, key, vector, false);
    if (!result || padding == Padding::None || padding == Padding::Zeros) return result;
    std::string& text = *result;
    const size_t count = text.empty() ? 0 : static_cast<unsigned char>(text.back());
    bool fits = count >= 1 && count <= blockSize;
    if (fits && padding != Padding::Iso10126) {
        const char filler = padding == Padding::Pkcs7 ? char(count) : '\0';
        fits = text.find_first_not_of(filler, text.size() - count) >= text.size() - 1;  // the last byte is the count
    }
    if (!fits) return fail("The key is wrong or the data is damaged");
    text.resize(text.size() - count);
    return result;
}
