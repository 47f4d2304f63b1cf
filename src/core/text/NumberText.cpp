#include "core/text/NumberText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>

#include "core/text/Trimmed.h"
#include "core/util/Numbers.h"
#include "engine/base/format.h"

namespace {
// A number as digits · 10^exponent, such as 12345 · 10^-1 for 1234.5.
struct Decimal {
    uint64_t digits;
    int exponent;
};

struct SectionText {
    std::string text;
    bool isZero;  // whether the number rounds to zero
};
}  // namespace

// Converts the absolute value of a number to `digits` significant digits. If `digits` is 0, uses the fewest digits that
// survive a round trip.
template <class Number>
static Decimal decimalOf(Number number, int digits = 0) {
    char text[40], *const end = text + sizeof text;
    constexpr auto form = std::chars_format::scientific;
    number = std::abs(number);
    *(digits ? std::to_chars(text, end, number, form, digits - 1) : std::to_chars(text, end, number, form)).ptr = 0;
    Decimal decimal{0, 0};
    const char* c = text;
    for (; *c != 'e'; ++c) {
        if (*c != '.') decimal.digits = decimal.digits * 10 + (*c - '0');
    }
    const int decimals = std::max(int(c - text) - 2, 0);
    decimal.exponent = std::atoi(c + 1) - decimals;
    return decimal;
}

static uint64_t powerOfTen(int exponent) {
    uint64_t power = 1;
    while (exponent-- > 0) power *= 10;
    return power;
}

static std::string fixedText(double number, int decimals, int digits, bool separators) {
    if (!std::isfinite(number)) return ToGeneralString(number);
    auto [value, exponent] = decimalOf(number, digits);
    const int surplus = -exponent - decimals;  // excess digits; if negative, missing zeros
    if (surplus > 0) value = surplus > digits ? 0 : (value + powerOfTen(surplus) / 2) / powerOfTen(surplus);

    std::string text = std::to_string(value);
    if (surplus < 0 && value) text.append(-surplus, '0');
    if (text.size() <= size_t(decimals)) text.insert(0, decimals + 1 - text.size(), '0');
    const size_t whole = text.size() - decimals;
    if (decimals > 0) text.insert(whole, ".");
    if (separators) {
        for (size_t at = whole; at > 3;) text.insert(at -= 3, ",");
    }
    return number < 0 && value ? "-" + text : text;
}

std::string ToFixedString(double number, int decimals, int digits) {
    return fixedText(number, decimals, digits, false);
}

// Returns the section of a pattern at this index. Sections are separated by semicolons. A missing section is empty.
static std::string_view sectionOf(std::string_view pattern, int index) {
    for (; index > 0; --index) {
        const size_t end = pattern.find(';');
        if (end == pattern.npos) return {};
        pattern.remove_prefix(end + 1);
    }
    return pattern.substr(0, pattern.find(';'));
}

// Formats the absolute value of a number with one section of a pattern.
static SectionText sectionText(double number, std::string_view section, int digits) {
    const size_t first = section.find_first_of("0#"), end = section.find_last_of("0#") + 1;
    if (first == section.npos) return {std::string(section), number == 0};
    const std::string_view places = section.substr(first, end - first);
    const std::string_view whole = places.substr(0, places.find('.'));
    const std::string_view decimals = places.substr(std::min(whole.size() + 1, places.size()));
    if (section.find('%') != section.npos) number *= 100;

    std::string text = fixedText(std::abs(number), int(decimals.size()), digits, whole.find(',') != whole.npos);
    const bool isZero = text.find_first_not_of("0.") == text.npos;
    for (auto spare = std::ranges::count(decimals, '#'); spare > 0 && text.ends_with('0'); --spare) text.pop_back();
    if (text.ends_with('.')) text.pop_back();
    if (text.starts_with('0')) text.erase(0, 1);
    const auto missing = std::ranges::count(whole, '0') - long(std::min(text.find('.'), text.size()));
    if (missing > 0) text.insert(0, missing, '0');
    return {format("{}{}{}", section.substr(0, first), text, section.substr(end)), isZero};
}

std::string ToPatternString(double number, std::string_view pattern, int digits) {
    if (!std::isfinite(number) || pattern.empty()) return ToGeneralString(number);
    if (pattern.size() == 2 && pattern[0] == 'P' && pattern[1] >= '0' && pattern[1] <= '9')
        return fixedText(number * 100, pattern[1] - '0', digits, true) + "%";
    const std::string_view usual = sectionOf(pattern, 0), negative = sectionOf(pattern, 1),
                           zero = sectionOf(pattern, 2);
    const auto [text, isZero] = sectionText(number, number < 0 && !negative.empty() ? negative : usual, digits);
    if (isZero) return sectionText(0, zero.empty() ? usual : zero, digits).text;
    return number < 0 && negative.empty() ? "-" + text : text;
}

static std::string withSymbols(std::string number, const NumberAndTimeSymbols& symbols) {
    std::string text;
    for (const char c : number) {
        if (c == '.')
            text += symbols.Decimal;
        else if (c == ',')
            text += symbols.Thousands;
        else
            text += c;
    }
    return text;
}

std::string ForPlayers(std::string number) { return withSymbols(std::move(number), PlayersSymbols); }

std::string ToNormalSeparatorString(double number, const NumberAndTimeSymbols& symbols) {
    return withSymbols(fixedText(number, 0, 15, true), symbols);
}

std::string ToGeneralString(double number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
    return format("{:.15G}", number);
}

std::string ToScientificNotation(double number) {
    if (number == 0 || !std::isfinite(number)) return ToGeneralString(number);
    std::string text = format("{:.6E}", number);
    const size_t exponent = text.find('E') + 2;
    if (text.size() - exponent < 3) text.insert(exponent, "0");
    return text;
}

// Scales an amount of at least 1000 down to below 1000, and returns the matching suffix, such as "K". Truncates to two
// decimals in decimal arithmetic, because binary floating point would turn 1.15 into 1.14.
template <class Number>
static std::string takeMagnitude(Number& amount) {
    auto [value, exponent] = decimalOf(amount);
    int power = exponent - 1;
    for (auto rest = value; rest > 0; rest /= 10) ++power;
    power /= 3;
    const int hundredths = exponent - 3 * power + 2;
    value = hundredths < 0 ? value / powerOfTen(-hundredths) : value * powerOfTen(hundredths);
    amount = Number(value) / 100;
    static const char* const signs[] = {"", "K", "M", "B", "T"};
    if (power < 5) return signs[power];
    return {char('A' + (power - 5) / 26), char('A' + (power - 5) % 26)};
}

static std::string smallAmount(double amount, std::string_view stringFormat) {
    return stringFormat.empty() ? ToFixedString(RoundHalfEven(amount), 0) : format(stringFormat, amount);
}

std::string ToAbbreviatedString(double amount, std::string_view stringFormat, int decimals,
                                const NumberAndTimeSymbols& symbols) {
    if (!std::isfinite(amount)) return ToGeneralString(amount);
    if (amount < 1000) return withSymbols(smallAmount(amount, stringFormat), symbols);
    const std::string magnitude = takeMagnitude(amount);
    return withSymbols(decimals >= 0 ? fixedText(amount, decimals, 15, true) : ToGeneralString(amount), symbols) +
           magnitude;
}

std::string ToAbbreviatedString(float amount, std::string_view stringFormat, int decimals) {
    if (!std::isfinite(amount)) return ToGeneralString(amount);
    if (amount < 1000) return ForPlayers(smallAmount(amount, stringFormat));
    const std::string magnitude = takeMagnitude(amount);
    if (decimals < 0) decimals = amount < 10 ? 2 : amount < 100 ? 1 : 0;
    return ForPlayers(fixedText(amount, decimals, 7, true)) + magnitude;
}

std::string ToAbbreviatedString(int amount, std::string_view stringFormat, int decimals) {
    return ToAbbreviatedString(static_cast<float>(amount), stringFormat, decimals);
}

std::string ToShorthandOrAbbreviatedString(double amount) {
    if (amount >= 1000) return ToAbbreviatedString(amount, {}, -1, FixedSymbols);
    return ToFixedString(amount, amount >= 100 ? 1 : amount >= 1 ? 2 : 3);
}

template <class Number>
static bool parseAll(std::string_view text, Number& number) {
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    return problem == std::errc() && end == text.data() + text.size();
}

bool ParseWhole(std::string_view text, int32_t& number) {
    text = Trimmed(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return parseAll(text, number);
}

// Removes `mark` from the start or the end of a text. Returns false if it is at neither.
static bool takeMark(std::string_view& text, std::string_view mark) {
    const bool begins = text.starts_with(mark);
    if (!begins && !text.ends_with(mark)) return false;
    text = Trimmed(text.substr(begins ? mark.size() : 0, text.size() - mark.size()));
    return true;
}

bool ParseReal(std::string_view text, double& number) {
    text = Trimmed(text);
    bool negative = takeMark(text, "-");
    if (!negative && !takeMark(text, "+") && text.starts_with('(') && text.ends_with(')')) {
        negative = true;
        text = Trimmed(text.substr(1, text.size() - 2));
    }
    takeMark(text, "¤");
    std::string digits(text);
    std::erase(digits, ',');
    const bool isNumber = !digits.empty() && (digits[0] == '.' || (digits[0] >= '0' && digits[0] <= '9'));
    double value;
    if (!isNumber || !parseAll(digits, value)) return false;
    number = negative ? -value : value;
    return true;
}
