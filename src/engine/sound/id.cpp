#include "engine/sound/id.h"

#include <map>

#include "engine/base/format.h"
#include "engine/data/json.h"

// The paths from which IDs were created, for log messages and for writing files.
static std::map<SoundId, std::string>& paths() {
    static std::map<SoundId, std::string> paths;
    return paths;
}

SoundId::SoundId(std::string_view path) {
    if (path.empty()) return;
    using Bytes = unsigned __int128;  // FNV-1a
    Bytes hash = (Bytes(0x6c62272e07bb0142) << 64) | 0x62b821756295c58d;
    for (char c : path) hash = (hash ^ static_cast<unsigned char>(c)) * ((Bytes(0x1000000) << 64) | 0x13b);
    high = uint64_t(hash >> 64);
    low = uint64_t(hash);
    paths().try_emplace(*this, path);
}

std::string SoundId::path() const {
    const auto known = paths().find(*this);
    return known != paths().end() ? known->second : *this ? format("{:016x}{:016x}", high, low) : "";
}

Json SoundId::toJson() const { return path(); }

bool SoundId::fromJson(const Json& json) {
    *this = json.asText();
    return json.isNull() || json.isText();
}
