#include "core/text/LetterCase.h"

#include "engine/base/utf8.h"

static char32_t smallLetterOf(char32_t c) {
    const bool isCapital = (c >= U'A' && c <= U'Z') || (c >= U'À' && c <= U'Þ' && c != U'×');
    return isCapital ? c + (U'a' - U'A') : c;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    while (!a.empty() && !b.empty()) {
        if (smallLetterOf(takeCharacter(a)) != smallLetterOf(takeCharacter(b))) return false;
    }
    return a.empty() && b.empty();
}

bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    for (; text.size() >= part.size(); takeCharacter(text)) {
        if (EqualsIgnoringCase(text.substr(0, part.size()), part)) return true;
    }
    return false;
}

std::string ToLowerCase(std::string_view text) {
    std::string small;
    while (!text.empty()) appendCharacter(small, smallLetterOf(takeCharacter(text)));
    return small;
}
