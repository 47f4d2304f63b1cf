#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/text/LanguageSigns.h"

// Numbers as texts, the same on every machine. Amounts and separated numbers are for players, in the signs of their
// language; all other forms have a full stop before the decimals and commas between thousands.

std::string ForPlayers(std::string number);  // a number in the fixed form, in the signs of the player's language

// Amounts in short: 999, 1.23K, 4.5M, then B, T, AA, AB and so on. Amounts below 1000 are whole numbers unless a format
// like "{:.1f}" is given; `decimals` fixes how many the others show.
std::string ToAbbreviatedString(double amount, std::string_view stringFormat = {}, int decimals = -1,
                                const LanguageSigns& signs = PlayersSigns);
// Those of less precision show three digits: 1.23K, 12.3K, 123K.
std::string ToAbbreviatedString(float amount, std::string_view stringFormat = {}, int decimals = -1);
std::string ToAbbreviatedString(int amount, std::string_view stringFormat = {}, int decimals = -1);

std::string ToNormalSeparatorString(double number, const LanguageSigns& signs = PlayersSigns);  // 1,234,567

std::string ToShorthandOrAbbreviatedString(double amount);  // 0.123, 12.34, 123.4, 1.23K
std::string ToScientificNotation(double number);            // 1.234500E+004
std::string ToGeneralString(double number);                 // as many digits as it needs, 15 at most
// Halves are rounded up. A number that was calculated in single precision has 7 digits that mean something.
std::string ToFixedString(double number, int decimals, int digits = 15);
// By a pattern that designers write. 0 is a digit that always stands, # one that stands if it matters; % shows a
// hundred times the number; other signs stay: "0.#", "0.000", "0.#%". Semicolons part what positive numbers, negative
// ones and zero look like: "+#;-#;0". "P0" is a percentage with no decimals, "P1" has one.
std::string ToPatternString(double number, std::string_view pattern, int digits = 15);
inline std::string ToPatternString(float number, std::string_view pattern) {
    return ToPatternString(number, pattern, 7);
}
inline std::string ToPatternString(int number, std::string_view pattern) {
    return ToPatternString(number, pattern, 15);
}

// A whole number with a sign or none; blanks around it do not matter. False when the text is anything else.
bool ParseWhole(std::string_view text, int32_t& number);

// A number in any way that spreadsheets write it: 1,000.5  -5  5-  (5)  1.2e6  ¤5
bool ParseReal(std::string_view text, double& number);
