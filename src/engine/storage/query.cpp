#include "engine/storage/query.h"

#include <charconv>

std::string urlEncode(std::string_view value) {
    constexpr std::string_view digits = "0123456789ABCDEF", marks = "-._~";
    std::string escaped;
    for (const char c : value) {
        const bool isAlphanumeric = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
        const auto byte = static_cast<unsigned char>(c);
        if (isAlphanumeric || marks.find(c) != marks.npos)
            escaped += c;
        else
            escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return escaped;
}

std::string queryParameter(std::string_view url, std::string_view name) {
    for (size_t at = url.find('?'); at != url.npos; at = url.find('&', at + 1)) {
        const std::string_view pair = url.substr(at + 1, url.find('&', at + 1) - at - 1);
        if (!pair.starts_with(name) || !pair.substr(name.size()).starts_with('=')) continue;
        std::string value;
        for (size_t i = name.size() + 1; i < pair.size(); ++i) {
            unsigned char byte = 0;
            const char* digits = pair.data() + i + 1;
            const bool isEscaped = pair[i] == '%' && i + 2 < pair.size() &&
                                   std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
            value += isEscaped ? char(byte) : pair[i];
            if (isEscaped) i += 2;
        }
        return value;
    }
    return "";
}
