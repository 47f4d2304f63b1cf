#pragma once
#include <string>

// Testers enter and read large amounts with suffixes: K, M, B, T, and then AA to DT. Each is a thousand times the
// previous one.

// Parses an amount such as "2.5ab", ignoring case. Logs a warning and returns 0 if the text is not an amount.
double GetScientificNotationValue(std::string text);
std::string FormatWithSuffix(double amount);  // for example "999", "12.5" or "1.50K"
