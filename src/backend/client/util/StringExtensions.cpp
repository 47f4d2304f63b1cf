#include "backend/client/util/StringExtensions.h"

#include <algorithm>
#include <cctype>

#include "core/text/NumberText.h"
#include "engine/base/utf8.h"

std::vector<std::string_view> SplitText(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const std::string_view part = text.substr(0, text.find(separator));
        if (!part.empty()) parts.push_back(part);
        text.remove_prefix(std::min(part.size() + separator.size(), text.size()));
    }
    return parts;
}

std::optional<int> ParseWholeNumber(std::string_view text) {
    int number = 0;
    return ParseWhole(text, number) ? std::optional(number) : std::nullopt;
}

size_t CharacterCount(std::string_view text) {
    size_t count = 0;
    for (; !text.empty(); ++count) takeCharacter(text);
    return count;
}

std::string_view FirstCharacters(std::string_view text, size_t count) {
    std::string_view rest = text;
    for (; count > 0 && !rest.empty(); --count) takeCharacter(rest);
    return text.substr(0, text.size() - rest.size());
}

std::string RemoveInsideTag(std::string text, char opening, char closing) {
    int depth = 0, start = -1;
    for (int i = 0; i < int(text.size()); ++i) {
        if (text[i] == opening && ++depth == 1) start = i;
        if (text[i] != closing || start < 0 || --depth != 0) continue;
        text.erase(start, i - start + 1);
        i = start - 1;
    }
    return text;
}

std::string ModifyTags(std::string text, char opening, char closing,
                       FunctionRef<std::string(std::string_view)> modify) {
    std::vector<int> starts;
    for (int i = 0; i < int(text.size()); ++i) {
        if (text[i] == opening) starts.push_back(i);
        if (text[i] != closing || starts.empty()) continue;
        const int start = starts.back();
        starts.pop_back();
        const std::string made = modify(std::string_view(text).substr(start + 1, i - start - 1));
        text.replace(start, i - start + 1, made);
        i = start + int(made.size()) - 1;
    }
    return text;
}

int FindLastIndexNotInsideTag(std::string_view text, char wanted, std::string_view opening, std::string_view closing,
                              int startingIndex, int occurrences) {
    const int last = int(text.size()) - 1;
    int balance = 0;
    for (int i = startingIndex == -1 ? last : std::min(startingIndex, last); i >= 0; --i) {
        balance += (opening.find(text[i]) != opening.npos) - (closing.find(text[i]) != closing.npos);
        if (balance == 0 && text[i] == wanted && --occurrences == 0) return i;
    }
    return -1;
}
