#include "engine/base/utf8.h"

int characterLength(std::string_view text) {
    const auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0; };
    const auto follows = [&](size_t i) { return (byte(i) & 0xC0) == 0x80; };
    const int first = byte(0), second = byte(1);
    if (first < 0x80) return text.empty() ? 0 : 1;
    if (first < 0xC2 || first > 0xF4 || !follows(1)) return 0;
    if (first < 0xE0) return 2;
    if (first < 0xF0) {
        const bool fits = first == 0xE0 ? second >= 0xA0 : first != 0xED || second < 0xA0;
        return fits && follows(2) ? 3 : 0;
    }
    const bool fits = first == 0xF0 ? second >= 0x90 : first != 0xF4 || second < 0x90;
    return fits && follows(2) && follows(3) ? 4 : 0;
}

char32_t takeCharacter(std::string_view& text) {
    if (!text.empty() && !(text[0] & 0x80)) {  // fast path: nearly all characters of a save are ASCII
        const char letter = text[0];
        text.remove_prefix(1);
        return char32_t(letter);
    }
    const int length = characterLength(text);
    char32_t character = 0xFFFD;
    if (length > 1) {
        character = text[0] & (0x7F >> length);
        for (int i = 1; i < length; ++i) character = character << 6 | (text[i] & 0x3F);
    }
    text.remove_prefix(length ? length : !text.empty());
    return character;
}

void appendCharacter(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += char(character);
        return;
    }
    const int following = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    text += char((0xFF00 >> (following + 1)) | (character >> (6 * following)));
    for (int i = following - 1; i >= 0; --i) text += char(0x80 | ((character >> (6 * i)) & 0x3F));
}

std::u16string toUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    eachUtf16(text, [&](char16_t unit) { units += unit; });
    return units;
}

std::string fromUtf16(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t character = units[i];
        if (character >= 0xD800 && character < 0xE000) {
            const char32_t low = i + 1 < units.size() ? units[i + 1] : 0;
            const bool pair = character < 0xDC00 && low >= 0xDC00 && low < 0xE000;
            character = pair ? 0x10000 + ((character - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
            i += pair;
        }
        appendCharacter(text, character);
    }
    return text;
}

std::string_view firstCharacters(std::string_view text, size_t count) {
    std::string_view rest = text;
    for (; count > 0 && !rest.empty(); --count) takeCharacter(rest);
    return text.substr(0, text.size() - rest.size());
}
