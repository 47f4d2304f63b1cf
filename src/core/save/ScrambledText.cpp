#include "core/save/ScrambledText.h"

#include "engine/base/utf8.h"
#include "engine/storage/codecs.h"
#include "engine/storage/files.h"

// XORs each UTF-16 code unit with a character of the pass phrase. Doing this twice restores the text. The characters
// are below 0x80, so surrogates stay surrogates.
static std::string combine(std::string_view text, std::string_view passPhrase) {
    if (passPhrase.empty()) return std::string(text);
    size_t next = 0;
    const auto letter = [&] {
        if (next == passPhrase.size()) next = 0;
        return char32_t(passPhrase[next++] & 0x7F);
    };
    std::string result;
    result.reserve(text.size());
    while (!text.empty()) {
        char32_t character = takeCharacter(text);
        if (character < 0x10000) {
            character ^= letter();
        } else {  // a surrogate pair, with ten bits in each unit
            character = 0x10000 + ((character - 0x10000) ^ letter() << 10);
            character ^= letter();
        }
        appendCharacter(result, character);
    }
    return result;
}

std::string Scramble(std::string_view text, std::string_view passPhrase) { return toBase64(combine(text, passPhrase)); }

Result<std::string> Unscramble(std::string_view scrambled, std::string_view passPhrase) {
    Result<std::string> text = fromBase64(scrambled);
    if (text) text.value = combine(text.value, passPhrase);
    return text;
}

Result<> WriteScrambled(const std::string& path, std::string_view text, std::string_view passPhrase) {
    if (passPhrase.empty()) return fail("there is no pass phrase for {}", path);
    return writeFile(path, Scramble(text, passPhrase));
}
