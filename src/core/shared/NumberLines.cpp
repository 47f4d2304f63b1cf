#include "core/shared/NumberLines.h"

#include "core/shared/NumberText.h"
#include "engine/log.h"

std::vector<double> ParseNumberLines(std::string_view text, std::string_view name) {
    const size_t begin = text.find_first_not_of(" \t\r\n");
    if (begin == text.npos) return {};
    text = text.substr(begin, text.find_last_not_of(" \t\r\n") + 1 - begin);
    std::vector<double> numbers;
    for (size_t end = 0; end != text.npos; text.remove_prefix(end == text.npos ? 0 : end + 1)) {
        end = text.find('\n');
        double number = numbers.empty() ? 0 : numbers.back();
        if (!ParseReal(text.substr(0, end), number)) {
            logError("{}, line {}: '{}' is no number", name, numbers.size() + 1, text.substr(0, end));
        }
        numbers.push_back(number);
    }
    return numbers;
}
