#pragma once
#include "core/text/DurationText.h"
#include "localisation/LocStruct.h"

class ConfigService;

// Texts for popups that skip time or tell of the time away: the time, and the gold that it brings.
namespace SkipTexts {

std::string Duration(float seconds, TimeFormatOptions format = TimeFormatOptions::SequentialNumbersOnly,
                     int maxUnits = 4);
std::string Gold(ConfigService& config, double amount);  // the amount behind the icon of gold
// Returns the icon and the amount of gold, for a sentence with "<sprite name=[0]> [1]".
std::vector<LocSubstring> GoldSubstrings(ConfigService& config, double amount);

}  // namespace SkipTexts
