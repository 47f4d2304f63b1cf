#pragma once
#include <string>
#include <string_view>

// Characters of UTF-8 texts.

// The length in bytes of the character that `text` begins with; 0 where none is: cut off, overlong, half of a
// surrogate pair, out of range or the text's end.
int characterLength(std::string_view text);

// Takes the first character off `text`. A byte that belongs to none gives U+FFFD, the replacement character.
char32_t takeCharacter(std::string_view& text);

std::string_view firstCharacters(std::string_view text, size_t count);  // all of a shorter text

void appendCharacter(std::string& text, char32_t character);

// UTF-16 code units, for hashes and formats that are defined on them. Halves of a pair that stand alone become U+FFFD.
template <class Visit>
void eachUtf16(std::string_view text, Visit visit) {
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        if (character < 0x10000) {
            visit(char16_t(character));
        } else {
            visit(char16_t(0xD7C0 + (character >> 10)));
            visit(char16_t(0xDC00 + (character & 0x3FF)));
        }
    }
}
std::u16string toUtf16(std::string_view text);
std::string fromUtf16(std::u16string_view units);
