#pragma once
#include "core/time/DateTime.h"

// Dates as people and other services write them.

std::string ToExactTimeString(DateTime time);                        // 31/12/2020 23:59:59
bool TryConvertFullDateTime(std::string_view text, DateTime& time);  // the same back, as UTC; logs what came of it
bool TryConvertDateTime(std::string_view text, DateTime& time);      // 31/12/20 23:59, as UTC; logs when it fails

// Unix seconds. A time that was never set, before the year 51, gives an empty text; one after 9000 counts as the year
// 1000.
std::string ToUnixTimeStampString(DateTime time);
