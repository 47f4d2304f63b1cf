#pragma once
#include "engine/base/format.h"

struct GameVersion {
    static constexpr int Major = 1, Minor = 7, Patch = 0, Build = 1140;

    static std::string Number() { return format("{}.{}.{}", Major, Minor, Patch); }
    static std::string VersionString() { return format("{} ({})", Number(), Build); }  // as shown to players
};
