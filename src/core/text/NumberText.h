#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/text/NumberAndTimeSymbols.h"

// These functions format and parse numbers. ForPlayers, ToAbbreviatedString and ToNormalSeparatorString use the symbols
// of the player's language. The others use English symbols, as in 1,234.5, in every language.

std::string ForPlayers(std::string number);  // localises the separators of a number like "1,234.5"

// Abbreviates an amount: 999, 1.23K, 4.5M, then B, T, AA, AB and so on. Amounts below 1000 are rounded to whole
// numbers, unless `stringFormat` is given, such as "{:.1f}". `decimals` sets the number of decimals for larger amounts.
std::string ToAbbreviatedString(double amount, std::string_view stringFormat = {}, int decimals = -1,
                                const NumberAndTimeSymbols& symbols = PlayersSymbols);
// By default, these two overloads shorten amounts to about three digits: 1.23K, 12.3K, 123K.
std::string ToAbbreviatedString(float amount, std::string_view stringFormat = {}, int decimals = -1);
std::string ToAbbreviatedString(int amount, std::string_view stringFormat = {}, int decimals = -1);

std::string ToNormalSeparatorString(double number, const NumberAndTimeSymbols& symbols = PlayersSymbols);  // 1,234,567

std::string ToShorthandOrAbbreviatedString(double amount);  // 0.123, 12.34, 123.4, 1.23K
std::string ToScientificNotation(double number);            // 1.234500E+004
std::string ToGeneralString(double number);                 // as many digits as needed, 15 at most
// Formats a number with a fixed number of decimals, rounding halves away from zero. `digits` is the number of
// significant digits: pass 7 for values that were calculated in single precision.
std::string ToFixedString(double number, int decimals, int digits = 15);
// Formats a number with a pattern, such as "0.#", "0.000" or "0.#%". 0 is a digit that is always shown; # is left out
// if it is an insignificant zero. % multiplies the number by 100. Other characters around the digits are kept.
// Semicolons separate the patterns for positive numbers, negative numbers and zero: "+#;-#;0". "P0" is a percentage
// with no decimals, "P1" has one.
std::string ToPatternString(double number, std::string_view pattern, int digits = 15);
inline std::string ToPatternString(float number, std::string_view pattern) {
    return ToPatternString(number, pattern, 7);
}
inline std::string ToPatternString(int number, std::string_view pattern) {
    return ToPatternString(number, pattern, 15);
}

// Parses an integer with an optional sign, ignoring white space around it. Returns false if the text is anything else
// or the number does not fit.
bool ParseWhole(std::string_view text, int32_t& number);

// Parses a number as spreadsheets may write it: 1,000.5  -5  5-  (5)  1.2e6  ¤5
bool ParseReal(std::string_view text, double& number);
