#pragma once
#include <string>

#include "core/types/StatTypes.h"

// These functions format the value of a stat for the player: "+25%", "x2.5", "-1m 30s".

std::string GetStatValueText(CardStatTypes stat, double value);
std::string GetCheckPointStatValueText(CheckPointStatTypes stat, double value);
std::string GetTreatBoxStatValueText(TreatBoxStatTypes stat, double value);
