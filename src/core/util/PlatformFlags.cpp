#include "core/util/PlatformFlags.h"

std::string PlatformFlags::ToString() const {
    if (!mask) return "Empty";
    if ((mask & ALL_PLATFORMS_MASK) == ALL_PLATFORMS_MASK) return "Everything";
    std::string names;
    for (int i = 0; i < PLATFORM_ENTRIES; ++i) {
        const auto platform = RuntimePlatform(i);
        if (*this & platform) names += (names.empty() ? "" : " | ") + enumName(platform);
    }
    return names;
}

void JsonConverter<PlatformFlags>::write(const PlatformFlags& flags, Json& json) { json = flags.mask; }

bool JsonConverter<PlatformFlags>::read(PlatformFlags& flags, const Json& json, FieldReader& reader) {
    if (!json.isList()) return reader.read(typeOf<int>(), &flags.mask, json);
    std::vector<RuntimePlatform> platforms;
    if (!reader.read(typeOf<std::vector<RuntimePlatform>>(), &platforms, json)) return false;
    flags = {};
    for (const RuntimePlatform platform : platforms) flags.mask |= PlatformFlags(platform).mask;
    return true;
}
