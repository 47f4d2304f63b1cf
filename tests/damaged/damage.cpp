#include "damaged/damage.h"

#include <algorithm>
#include <cstring>
#include <string_view>

#include "engine/data/json.h"

std::string Damage::of(const std::string& good) {
    static constexpr void (Damage::* kinds[])(std::string&) = {
        &Damage::cutOff,     &Damage::flipBits,  &Damage::movePart, &Damage::writeAbsurdNumber,
        &Damage::nestDeeply, &Damage::mixValues,
    };
    std::string file = good;
    for (size_t times = 1 + below(2); times > 0; --times) (this->*kinds[below(std::size(kinds))])(file);
    return file;
}

void Damage::cutOff(std::string& file) { file.resize(below(file.size())); }

void Damage::flipBits(std::string& file) {
    for (size_t times = file.empty() ? 0 : 1 + below(8); times > 0; --times) file[below(file.size())] ^= 1 << below(8);
}

void Damage::movePart(std::string& file) {
    const size_t from = below(file.size());
    const std::string part = file.substr(from, 1 + below(64));
    if (below(2)) file.erase(from, part.size());
    file.insert(below(file.size()), part);
}

void Damage::writeAbsurdNumber(std::string& file) {
    static constexpr std::string_view texts[] = {"-1", "99999999999999999999", "1e999", "-0", "1e-999", "4294967296"};
    static constexpr uint32_t bytes[] = {0xFFFFFFFF, 0x7FFFFFFF, 0x80000000, 0};
    const size_t at = file.find_first_of("0123456789", below(file.size()));
    if (at != file.npos && below(2)) {
        const size_t end = std::min(file.find_first_not_of("0123456789.", at), file.size());
        file.replace(at, end - at, texts[below(std::size(texts))]);
    } else if (file.size() >= 4) {
        std::memcpy(file.data() + below(file.size() - 3), &bytes[below(std::size(bytes))], 4);
    }
}

void Damage::nestDeeply(std::string& file) {
    const size_t opening = file.find_first_of("[{<(", below(file.size()));
    if (opening == file.npos) return;
    const size_t end = std::min(file.find_first_of("[{<(", opening + 1), file.size());
    const std::string part = file.substr(opening, end - opening);
    std::string nested;
    for (int i = 0; i < 5000; ++i) nested += part;
    file.insert(opening, nested);
}

static void collectValues(Json& json, std::vector<Json*>& values) {
    values.push_back(&json);
    if (json.isList()) {
        for (Json& item : json.items()) collectValues(item, values);
    } else if (json.isObject()) {
        for (Json::Member& member : json.members()) collectValues(member.value, values);
    }
}

// Replaces some values in a JSON file with unsuitable ones. The syntax stays valid.
void Damage::mixValues(std::string& file) {
    static const Json strange[] = {nullptr, true, -1, 1e300, INT64_MIN, "", "..", "$", Json::list(), Json::object()};
    Json json;
    std::string error;
    if (!Json::parse(file, json, error)) return;
    for (size_t times = 1 + below(3); times > 0; --times) {
        std::vector<Json*> values;
        collectValues(json, values);
        const Json copy = below(2) ? strange[below(std::size(strange))] : *values[below(values.size())];
        *values[below(values.size())] = copy;
    }
    file = json.write();
}
