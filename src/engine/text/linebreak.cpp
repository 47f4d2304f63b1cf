#include "engine/text/linebreak.h"

// Closing brackets and punctuation. A line may break before them only after a space.
static constexpr std::u32string_view closing =
    U")]}!?,.:;%…‥‐–—~”’»›"
    U"、。，．・：；？！％）］｝〕〉》」』】〙〗〟～〜゠";

// Small kana, prolonged sound marks and iteration marks. A line may break before them only after a space.
static constexpr std::u32string_view bound =
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ"
    U"ーゝゞヽヾ々〻";

// Opening brackets and punctuation, and signs that precede a number. A line does not break directly after them.
static constexpr std::u32string_view opening = U"([{“‘„«‹¿¡（［｛〔〈《「『【〘〖〝￥＄$#";

static constexpr std::u32string_view hyphens = U"-‐–—";

static bool isOneOf(std::u32string_view set, char32_t character) { return set.find(character) != set.npos; }

static bool isLetterOrDigit(char32_t c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= 0xC0 && c < 0x2000);
}

// Returns whether a character is a kana, an ideograph or full-width punctuation.
static bool isIdeographic(char32_t c) {
    return (c >= 0x2E80 && c < 0xA000 && !(c >= 0x3130 && c < 0x3190)) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}

bool isSpace(char32_t c) { return c == ' ' || c == '\t' || c == '\n' || c == 0x200B || c == 0x3000; }

bool mayBreakBefore(std::u32string_view text, size_t at) {
    if (at == 0 || at >= text.size() || isSpace(text[at])) return false;
    const char32_t before = text[at - 1], after = text[at];
    if (isSpace(before)) {
        // French has spaces before some punctuation marks and inside its quotation marks, but no line may break there.
        const bool opened = at >= 2 && text[at - 2] == U'«' && (at == 2 || isSpace(text[at - 3]));
        const bool closes = after == U'»' && (at + 1 == text.size() || !isLetterOrDigit(text[at + 1]));
        return !opened && !closes && !isOneOf(U"!?:;", after);
    }
    if (isOneOf(closing, after) || isOneOf(bound, after) || isOneOf(opening, before)) return false;
    if (isOneOf(hyphens, before)) return at >= 2 && isLetterOrDigit(text[at - 2]) && isLetterOrDigit(after);
    return isIdeographic(before) || isIdeographic(after);
}

bool mayBreakBetweenPhrases(std::u32string_view text, size_t at) {
    if (!mayBreakBefore(text, at)) return false;
    const char32_t before = text[at - 1], after = text[at];
    if (isSpace(before) || (!isIdeographic(before) && !isIdeographic(after))) return true;
    if (isOneOf(closing, before) || isOneOf(opening, after) || before == U'を') return true;
    const auto isHiragana = [](char32_t c) { return c >= 0x3041 && c < 0x30A0; };
    const auto isHonorific = [&](size_t i) {  // whether an honorific prefix (お or ご) starts at `i`
        return i + 1 < text.size() && isOneOf(U"おご", text[i]) && !isHiragana(text[i + 1]);
    };
    return isHiragana(before) && (isHonorific(at) || (!isHiragana(after) && !isHonorific(at - 1)));
}
