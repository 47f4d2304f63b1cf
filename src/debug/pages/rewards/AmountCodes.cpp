#include "debug/pages/rewards/AmountCodes.h"

#include <cctype>
#include <cmath>

#include "core/text/NumberText.h"
#include "engine/base/log.h"

static constexpr int CodeCount = 102;

// Returns a suffix by its position in the list K, M, B, T, AA, AB and so on. Positions count from 1.
static std::string CodeAt(int place) {
    return place <= 4 ? std::string(1, "KMBT"[place - 1])
                      : std::string{char('A' + (place - 5) / 26), char('A' + (place - 5) % 26)};
}
static double ValueAt(int place) { return std::stod(format("1e{}", 3 * place)); }

double GetScientificNotationValue(std::string text) {
    for (char& letter : text) letter = char(std::toupper(static_cast<unsigned char>(letter)));
    std::string digits = text;
    int place = CodeCount;
    while (place > 0 && text.find(CodeAt(place)) == text.npos) --place;
    if (place > 0) {
        const std::string code = CodeAt(place);
        for (size_t at; (at = digits.find(code)) != digits.npos;) digits.erase(at, code.size());
    }
    if (double number; ParseReal(digits, number) && std::isfinite(number * ValueAt(place)))
        return number * ValueAt(place);
    logWarning("Notation not available: {}", text);
    return 0;
}

std::string FormatWithSuffix(double amount) {
    for (int place = amount >= 1000 ? CodeCount : 0; place > 0; --place) {
        if (amount >= ValueAt(place)) return ToFixedString(amount / ValueAt(place), 2) + CodeAt(place);
    }
    return ToPatternString(amount, "0.##");
}
