#include "engine/storage/query.h"

std::string escapeForQuery(std::string_view value) {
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
