#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/text/NumberAndTimeSymbols.h"

// Numbers as texts, the same on every machine. ForPlayers, ToAbbreviatedString and ToNormalSeparatorString use the
// symbols of the player's language. The other functions use the English symbols, as in 1,234.5, in every language.

std::string ForPlayers(std::string number);  // writes a number like "1,234.5" with the player's symbols

// Writes an amount in short: 999, 1.23K, 4.5M, then B, T, AA, AB and so on. Amounts below 1000 are whole numbers unless
// `stringFormat` is given, such as "{:.1f}". For larger amounts, `decimals` sets how many decimals they show.
std::string ToAbbreviatedString(double amount, std::string_view stringFormat = {}, int decimals = -1,
                                const NumberAndTimeSymbols& symbols = PlayersSymbols);
// Without `decimals`, a float or an int from 1000 on mostly shows three digits: 1.23K, 12.3K, 123K.
std::string ToAbbreviatedString(float amount, std::string_view stringFormat = {}, int decimals = -1);
std::string ToAbbreviatedString(int amount, std::string_view stringFormat = {}, int decimals = -1);

std::string ToNormalSeparatorString(double number, const NumberAndTimeSymbols& symbols = PlayersSymbols);  // 1,234,567

std::string ToShorthandOrAbbreviatedString(double amount);  // 0.123, 12.34, 123.4, 1.23K
std::string ToScientificNotation(double number);            // 1.234500E+004
std::string ToGeneralString(double number);                 // as many digits as it needs, 15 at most
// Writes a number with this many decimals, and rounds halves away from zero. `digits` says how many digits of the
// number mean something: only 7 after a calculation in single precision.
std::string ToFixedString(double number, int decimals, int digits = 15);
// Writes a number by a pattern of the designers. 0 is a digit that is always shown, # one that is shown if it matters.
// % shows a hundred times the number. Other characters before and behind the digits stay: "0.#", "0.000", "0.#%".
// Semicolons separate the patterns for positive numbers, negative ones and zero: "+#;-#;0". "P0" is a percentage with
// no decimals, "P1" has one.
std::string ToPatternString(double number, std::string_view pattern, int digits = 15);
inline std::string ToPatternString(float number, std::string_view pattern) {
    return ToPatternString(number, pattern, 7);
}
inline std::string ToPatternString(int number, std::string_view pattern) {
    return ToPatternString(number, pattern, 15);
}

// Reads a whole number with or without a sign; blanks around it do not matter. Returns false when the text is anything
// else, or the number does not fit.
bool ParseWhole(std::string_view text, int32_t& number);

// Reads a number as spreadsheets may write it: 1,000.5  -5  5-  (5)  1.2e6  ¤5
bool ParseReal(std::string_view text, double& number);
