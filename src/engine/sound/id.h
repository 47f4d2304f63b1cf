#pragma once
#include <cstdint>
#include <string>
#include <string_view>

class Json;

// An event by the 16 bytes that stand for its path, such as "event:/Interface/Tap"; all zero means no sound.
// In files it is written as its path.
struct SoundId {
    uint64_t high = 0, low = 0;

    SoundId() = default;
    SoundId(uint64_t high, uint64_t low) : high(high), low(low) {}
    SoundId(std::string_view path);
    SoundId(const std::string& path) : SoundId(std::string_view(path)) {}
    SoundId(const char* path) : SoundId(std::string_view(path)) {}

    explicit operator bool() const { return high != 0 || low != 0; }
    friend auto operator<=>(const SoundId&, const SoundId&) = default;

    std::string path() const;  // the bytes themselves if nobody has named it by its path yet
    Json toJson() const;
    bool fromJson(const Json& json);
};
