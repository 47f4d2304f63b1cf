#include "core/shared/NumberText.h"

#include <charconv>

static bool isBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

static std::string_view withoutBlanks(std::string_view text) {
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}

bool ParseWhole(std::string_view text, int32_t& number) {
    text = withoutBlanks(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    return problem == std::errc() && end == text.data() + text.size();
}
