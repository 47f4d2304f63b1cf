#pragma once
#include "core/text/DurationText.h"
#include "localisation/LocStruct.h"

class ConfigService;

// How the popups that let time pass write it, and the gold that it brings.
namespace SkipTexts {

std::string Duration(float seconds, TimeFormatOptions format = TimeFormatOptions::SequentialNumbersOnly,
                     int maxUnits = 4);
std::string Gold(ConfigService& config, double amount);  // behind its icon
// For a sentence with "<sprite name=[0]> [1]".
std::vector<LocSubstring> GoldSubstrings(ConfigService& config, double amount);

}  // namespace SkipTexts
