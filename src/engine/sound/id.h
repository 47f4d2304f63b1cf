#pragma once
#include <cstdint>
#include <string>
#include <string_view>

class Json;

// Names an event by 16 bytes that are calculated from its path, such as "event:/Interface/Tap"; all zero means no
// sound. Files contain the path instead.
struct SoundId {
    uint64_t high = 0, low = 0;

    SoundId() = default;
    SoundId(uint64_t high, uint64_t low) : high(high), low(low) {}
    SoundId(std::string_view path);
    SoundId(const std::string& path) : SoundId(std::string_view(path)) {}
    SoundId(const char* path) : SoundId(std::string_view(path)) {}

    explicit operator bool() const { return high != 0 || low != 0; }
    friend auto operator<=>(const SoundId&, const SoundId&) = default;

    std::string path() const;  // the bytes as text if no id was made from the path yet
    Json toJson() const;
    bool fromJson(const Json& json);
};
