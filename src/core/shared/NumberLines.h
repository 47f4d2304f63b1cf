#pragma once
#include <string_view>
#include <vector>

// Reads a table as spreadsheets give it, one number a line. A line that is no number is logged with `name`, the
// table's, and counts as the one before it.
std::vector<double> ParseNumberLines(std::string_view text, std::string_view name);
