#pragma once
#include <algorithm>
#include <string_view>

// Returns the text without leading and trailing white space.
constexpr std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view space = " \t\r\n\f\v";
    text.remove_prefix(std::min(text.find_first_not_of(space), text.size()));
    return text.substr(0, text.find_last_not_of(space) + 1);
}
