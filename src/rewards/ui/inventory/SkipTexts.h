#pragma once
#include "core/text/DurationText.h"
#include "localisation/LocStruct.h"

class ConfigService;

// Texts for popups about time skips and offline earnings: the duration, and the gold earned.
namespace SkipTexts {

std::string Duration(float seconds, TimeFormatOptions format = TimeFormatOptions::SequentialNumbersOnly,
                     int maxUnits = 4);
std::string Gold(ConfigService& config, double amount);  // the gold icon, followed by the amount
// Returns the gold icon and the amount, as arguments for a text such as "<sprite name=[0]> +[1]".
std::vector<LocSubstring> GoldSubstrings(ConfigService& config, double amount);

}  // namespace SkipTexts
