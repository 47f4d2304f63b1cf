#pragma once
#include "engine/data/fields.h"

// Names a localised text by the hash of its key in the text tables. 0 names none. Content files may give the key or the
// hash.
struct LocID {
    int32_t locId = 0;

    constexpr LocID() = default;
    constexpr LocID(int32_t hash) : locId(hash) {}
    explicit LocID(std::string_view key);

    constexpr explicit operator bool() const { return locId; }
    friend constexpr bool operator==(LocID, LocID) = default;
    Json toJson() const { return locId; }
    bool fromJson(const Json& json);
};
