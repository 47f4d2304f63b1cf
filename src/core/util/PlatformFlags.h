#pragma once
#include "engine/data/fields.h"

// The platforms that a game can run on, in the order of their bits in PlatformFlags.
ENUM(RuntimePlatform, MacEditor, MacPlayer, WindowsPlayer, WindowsEditor, IPhonePlayer, Android, LinuxPlayer,
     LinuxEditor, WebGLPlayer)
inline constexpr RuntimePlatform CurrentPlatform = RuntimePlatform::LinuxPlayer;

// A set of platforms. Content files list their names, ["Android", "LinuxPlayer"], or give the bit mask.
struct PlatformFlags {
    static constexpr int PLATFORM_ENTRIES = int(RuntimePlatform::WebGLPlayer) + 1;
    static constexpr int ALL_PLATFORMS_MASK = (1 << PLATFORM_ENTRIES) - 1;

    int mask = 0;

    constexpr PlatformFlags() = default;
    constexpr PlatformFlags(int mask) : mask(mask) {}
    constexpr PlatformFlags(RuntimePlatform platform) : mask(1 << int(platform) & ALL_PLATFORMS_MASK) {}

    constexpr explicit operator bool() const { return mask; }
    friend constexpr bool operator==(PlatformFlags a, PlatformFlags b) = default;
    friend constexpr PlatformFlags operator&(PlatformFlags a, PlatformFlags b) { return a.mask & b.mask; }

    std::string ToString() const;  // "IPhonePlayer | Android", "Empty" or "Everything"
};
JSON_CONVERTER(PlatformFlags)
