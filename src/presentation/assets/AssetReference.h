#pragma once
#include "engine/data/content.h"

// The address of a prefab. If there is no such file, an error is logged when the reference is read.
struct AssetReference {
    std::string Address;
    bool IsSet() const { return !Address.empty(); }
    friend bool operator==(const AssetReference&, const AssetReference&) = default;
};

template <>
struct JsonConverter<AssetReference> {
    static void write(const AssetReference& reference, Json& json) { json = reference.Address; }
    static bool read(AssetReference& reference, const Json& json, FieldReader& reader) {
        reference = {};
        if (json.isNull() || (json.isText() && json.asText().empty())) return true;
        if (!contentExists(json, reader)) return false;
        reference.Address = json.asText();
        return true;
    }
};
