#include "core/text/LocID.h"

#include "engine/base/utf8.h"

LocID::LocID(std::string_view key) {
    uint32_t hashes[] = {5381, 5381};  // each hash covers every other UTF-16 code unit
    int turn = 0;
    eachUtf16(key.substr(0, key.find('\0')), [&](char16_t unit) {
        hashes[turn] = hashes[turn] * 33 ^ unit;
        turn = 1 - turn;
    });
    locId = static_cast<int32_t>(hashes[0] + hashes[1] * 1566083941u);
}

bool LocID::fromJson(const Json& json) {
    if (json.isText()) {
        *this = json.asText().empty() ? LocID() : LocID(json.asText());
        return true;
    }
    // Files can store the hash as a signed or an unsigned number.
    if (json.isNumber()) locId = static_cast<int32_t>(json.asInteger());
    return json.isNumber() || json.isNull();
}
