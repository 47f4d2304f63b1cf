#pragma once
#include "core/config/ElementId.h"
#include "engine/data/content.h"

// An asset with an id, by which saves and messages refer to it. Ids must be unique.
struct IdentifiedAsset : AssetObject {
    ElementId Id;

    virtual std::string ToString() const;  // "Splash (ID: 7)"
    friend bool operator==(const IdentifiedAsset& a, const IdentifiedAsset& b) { return a.Id == b.Id; }
};
