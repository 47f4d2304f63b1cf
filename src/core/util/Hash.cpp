#include "core/util/Hash.h"

#include "engine/base/utf8.h"

int32_t Hash(std::string_view text) {
    if (text.empty()) return 0;
    uint32_t hash = 23;
    eachUtf16(text, [&](char16_t unit) { hash = hash * 31 + unit; });
    return static_cast<int32_t>(hash);
}
