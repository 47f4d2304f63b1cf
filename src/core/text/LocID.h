#pragma once
#include "engine/data/fields.h"

// The ID of a localised text: the hash of its key in the text tables, or 0 for none. Content files can use the key or
// the hash.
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
