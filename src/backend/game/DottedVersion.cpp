#include "backend/game/DottedVersion.h"

#include <algorithm>

#include "backend/client/util/StringExtensions.h"
#include "engine/base/error.h"

DottedVersion::DottedVersion(std::string_view text) {
    const std::vector<std::string_view> parts = SplitText(text, ".");
    bool fits = parts.size() >= 2 && parts.size() <= 4 && parts.size() == size_t(std::ranges::count(text, '.')) + 1;
    for (size_t i = 0; fits && i < parts.size(); ++i) {
        _numbers[i] = ParseWholeNumber(parts[i]).value_or(-1);
        fits = _numbers[i] >= 0;
    }
    if (!fits) throw Error("'{}' is no version", text);
}

std::string DottedVersion::ToString() const {
    std::string text;
    for (const int number : _numbers) {
        if (number >= 0) text += format("{}{}", text.empty() ? "" : ".", number);
    }
    return text;
}
