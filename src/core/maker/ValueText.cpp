#include "core/maker/ValueText.h"

#include <strings.h>

#include <charconv>

#include "core/text/NumberText.h"
#include "core/text/Trimmed.h"

// Parses a number. Unlike ParseReal, this rejects commas, because the one in "1,5" may be meant as a decimal point.
template <class Real>
static bool ParseStrict(std::string_view text, Real& value) {
    text = Trimmed(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), value);
    return problem == std::errc() && end == text.data() + text.size();
}

bool ParseValue(std::string_view text, int32_t& value) { return ParseWhole(text, value); }
bool ParseValue(std::string_view text, float& value) { return ParseStrict(text, value); }
bool ParseValue(std::string_view text, double& value) { return ParseStrict(text, value); }

bool ParseValue(std::string_view text, bool& value) {
    const std::string word(Trimmed(text));
    value = strcasecmp(word.c_str(), "true") == 0;
    return value || strcasecmp(word.c_str(), "false") == 0;
}

bool ParseValue(std::string_view text, std::string& value) {
    value = text;
    return true;
}
