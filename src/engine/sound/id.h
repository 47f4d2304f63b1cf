#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// The 16 bytes that stand for an event's path, such as "event:/Interface/Tap"; all zero means no sound.
struct SoundId {
    uint64_t high = 0, low = 0;

    constexpr SoundId() = default;
    constexpr SoundId(std::string_view path) {
        if (path.empty()) return;
        unsigned __int128 hash = (static_cast<unsigned __int128>(0x6c62272e07bb0142) << 64) | 0x62b821756295c58d;
        for (char c : path) {
            hash ^= static_cast<unsigned char>(c);
            hash *= (static_cast<unsigned __int128>(0x1000000) << 64) | 0x13b;
        }
        high = uint64_t(hash >> 64);
        low = uint64_t(hash);
    }
    constexpr SoundId(const char* path) : SoundId(std::string_view(path)) {}
    SoundId(const std::string& path) : SoundId(std::string_view(path)) {}

    constexpr explicit operator bool() const { return high != 0 || low != 0; }
    friend constexpr bool operator==(SoundId, SoundId) = default;
};
