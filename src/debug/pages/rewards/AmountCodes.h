#pragma once
#include <string>

// Testers type and read large amounts with codes: K, M, B, T, and then AA to DT, each a thousand times the one before.

double GetScientificNotationValue(std::string text);  // "2.5ab", in any case; 0 and a warning when it is no amount
std::string FormatWithSuffix(double amount);          // 999, 12.5, 1.50K
