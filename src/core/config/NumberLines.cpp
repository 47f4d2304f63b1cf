#include "core/config/NumberLines.h"

#include "core/text/NumberText.h"
#include "engine/base/log.h"
#include "engine/data/json.h"

NumberLines::NumberLines(std::string_view text) {
    const size_t begin = text.find_first_not_of(" \t\r\n");
    if (begin == text.npos) return;
    text = text.substr(begin, text.find_last_not_of(" \t\r\n") + 1 - begin);
    for (size_t end = 0; end != text.npos; text.remove_prefix(end == text.npos ? 0 : end + 1)) {
        end = text.find('\n');
        double number = Last();
        if (!ParseReal(text.substr(0, end), number)) {
            logError("Line {} of a table is no number: '{}'", Count() + 1, text.substr(0, end));
        }
        _numbers.push_back(number);
    }
}

Json NumberLines::toJson() const {
    Json list = Json::list();
    for (const double number : _numbers) list.add(number);
    return list;
}

bool NumberLines::fromJson(const Json& json) {
    if (json.isText()) {
        *this = NumberLines(json.asText());
        return true;
    }
    std::vector<double> numbers;
    for (const Json& number : json.items()) {
        if (!number.isNumber()) return false;
        numbers.push_back(number.asReal());
    }
    _numbers = numbers;
    return json.isList();
}
