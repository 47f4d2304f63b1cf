#pragma once
#include "core/time/DateTime.h"

// Dates as people and other services write them.

std::string ToExactTimeString(DateTime time);                        // 31/12/2020 23:59:59
bool TryConvertFullDateTime(std::string_view text, DateTime& time);  // 31/12/2020 23:59:59 as UTC; logs the result
bool TryConvertDateTime(std::string_view text, DateTime& time);      // 31/12/20 23:59 as UTC; logs a failure

// Writes Unix seconds. A time before the year 51 counts as never set, and gives an empty text. Any time after the year
// 9000 is written as the first day of the year 1000.
std::string ToUnixTimeStampString(DateTime time);
