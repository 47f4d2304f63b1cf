#pragma once
#include <cstdint>
#include <string>
#include <string_view>

class Json;

// The ID of a sound event: a 128-bit hash of its path, such as "event:/Interface/Tap". All zeros means no sound. Files
// contain the path instead.
struct SoundId {
    uint64_t high = 0, low = 0;

    SoundId() = default;
    SoundId(uint64_t high, uint64_t low) : high(high), low(low) {}
    SoundId(std::string_view path);
    SoundId(const std::string& path) : SoundId(std::string_view(path)) {}
    SoundId(const char* path) : SoundId(std::string_view(path)) {}

    explicit operator bool() const { return high != 0 || low != 0; }
    friend auto operator<=>(const SoundId&, const SoundId&) = default;

    std::string path() const;  // returns the hash in hexadecimal if the path is unknown
    Json toJson() const;
    bool fromJson(const Json& json);
};
