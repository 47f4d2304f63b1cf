#pragma once
#include <string>
#include <string_view>

// Returns the length in bytes of the first character of `text`, or 0 if the text is empty or does not begin with a
// valid character.
int characterLength(std::string_view text);

// Removes the first character from `text` and returns it. An invalid byte gives U+FFFD, the replacement character.
char32_t takeCharacter(std::string_view& text);

std::string_view firstCharacters(std::string_view text, size_t count);  // the whole text if it has fewer characters

void appendCharacter(std::string& text, char32_t character);

// Calls `visit` with each UTF-16 code unit of a UTF-8 string, for hashes and formats that are defined on UTF-16. An
// invalid byte gives U+FFFD.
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
std::string fromUtf16(std::u16string_view units);  // an unpaired surrogate becomes U+FFFD
