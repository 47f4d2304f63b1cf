#pragma once
#include "core/time/DateTime.h"

std::string ToExactTimeString(DateTime time);  // 31/12/2020 23:59:59

// These functions parse a time as UTC, and log an error if that fails.
bool TryConvertFullDateTime(std::string_view text, DateTime& time);  // 31/12/2020 23:59:59
bool TryConvertDateTime(std::string_view text, DateTime& time);      // 31/12/20 23:59

// Returns the time in Unix seconds, or an empty string if the date was never set (any date before the year 51 AD).
// Dates after the year 9000 are replaced by 1 January 1000.
std::string ToUnixTimeStampString(DateTime time);
