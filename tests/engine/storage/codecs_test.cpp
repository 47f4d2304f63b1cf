#include "engine/storage/codecs.h"

#include <gtest/gtest.h>

#include "engine/storage/ciphers.h"

TEST(Base64, GoesBothWays) {
    const struct {
        std::string bytes;
        const char* text;
    } cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFB\xFF\xFE\x80", "+//+gA=="},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(toBase64(c.bytes), c.text);
        EXPECT_EQ(*fromBase64(c.text), c.bytes);
    }
    EXPECT_EQ(*fromBase64(" Zm\r\n8=\n"), "fo");
    for (const char* wrong : {"Zg", "Zg=", "Zg===", "Z", "Zg==Zg==", "Zm9-", "{}", "Zm9v="}) {
        EXPECT_FALSE(fromBase64(wrong)) << wrong;
    }
}

TEST(Gzip, GoesBothWays) {
    std::string text;
    for (int i = 0; i < 50'000; ++i) text += std::to_string(i % 1000 * i);
    const std::string packed = gzip(text);
    EXPECT_LT(packed.size(), text.size());
    EXPECT_TRUE(*gunzip(packed, text.size()) == text);
    EXPECT_EQ(*gunzip(gzip("")), "");
    // Created with the gzip command. Zeros may follow the data.
    const std::string fromCommand = *fromBase64("H4sIAAAAAAAAA8tIzcnJV8hAkACAiPnlEQAAAA==");
    EXPECT_EQ(*gunzip(fromCommand), "hello hello hello");
    EXPECT_EQ(*gunzip(fromCommand + std::string(9, '\0')), "hello hello hello");
}

TEST(Gzip, SaysWhatIsWrong) {
    const std::string packed = gzip(std::string(1'000'000, 'x'));
    std::string flipped = packed;
    flipped[flipped.size() - 5] ^= 1;  // corrupts the checksum
    const struct {
        std::string bytes;
        size_t limit;
        const char* error;
    } cases[] = {
        {packed, 999'999, "This gzip data unfolds to more than 999999 bytes"},
        {packed.substr(0, packed.size() - 1), 1'000'000, "This gzip data is cut off"},
        {"", 100, "This gzip data is cut off"},
        {flipped, 1'000'000, "This gzip data is damaged"},
        {"plain text", 100, "This gzip data is damaged"},
        {packed + "x", 1'000'000, "Something follows the end of this gzip data"},
    };
    for (const auto& c : cases) EXPECT_EQ(gunzip(c.bytes, c.limit).error, c.error);
}

TEST(Ciphers, DigestsAreTheUsualOnes) {
    EXPECT_EQ(toHex(md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(toHex(sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(Ciphers, AesIsWhatOthersUnderstand) {
    const std::string key = sha256("tollmark"), vector = md5("quarry");
    const struct {
        const char* text;
        Padding padding;
        const char* cipher;  // created with the openssl command
    } cases[] = {
        {"fifteen letters", Padding::Pkcs7, "613da313e276cf8a55b86af6d7c02700"},
        {"exactly sixteen!", Padding::Pkcs7, "6c7655ff567a838ead040375274f5542fe7f9e83632469ff5562c45b851733bc"},
        {"exactly sixteen!", Padding::None, "6c7655ff567a838ead040375274f5542"},
        {"exactly sixteen!", Padding::Zeros, "6c7655ff567a838ead040375274f5542"},
    };
    for (const auto& c : cases) {
        const Result<std::string> cipher = encryptAes(c.text, key, vector, c.padding);
        EXPECT_EQ(toHex(*cipher), c.cipher) << c.text;
        EXPECT_EQ(*decryptAes(*cipher, key, vector, c.padding), c.text);
    }
}

TEST(Ciphers, EveryPaddingIsTakenOffAgain) {
    const std::string key = sha256("tollmark"), vector = md5("quarry");
    for (const Padding padding : {Padding::Pkcs7, Padding::AnsiX923, Padding::Iso10126}) {
        for (size_t size = 0; size < 34; ++size) {
            const std::string text(size, '\1');
            const std::string cipher = *encryptAes(text, key, vector, padding);
            EXPECT_EQ(cipher.size(), size / 16 * 16 + 16);
            EXPECT_EQ(*decryptAes(cipher, key, vector, padding), text);
        }
    }
    EXPECT_EQ(*decryptAes(*encryptAes("abc", key, vector, Padding::Zeros), key, vector, Padding::Zeros),
              std::string("abc") + std::string(13, '\0'));
}

TEST(Ciphers, RefuseWhatDoesNotFit) {
    const std::string key = sha256("tollmark"), vector = md5("quarry"), cipher = *encryptAes("abc", key, vector);
    EXPECT_FALSE(encryptAes("abc", key, vector, Padding::None));
    EXPECT_FALSE(encryptAes("abc", "short", vector));
    EXPECT_FALSE(decryptAes(cipher.substr(1), key, vector));
    EXPECT_FALSE(decryptAes("", key, vector));
    EXPECT_FALSE(decryptAes(cipher, sha256("another"), vector));
}
