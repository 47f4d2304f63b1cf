#pragma once
#include "core/config/ElementId.h"
#include "engine/data/content.h"

// An asset with a number by which saves and messages name it. No two assets have the same number.
struct IdentifiedAsset : AssetObject {
    ElementId Id;

    virtual std::string ToString() const;  // "Splash (ID: 7)"
    friend bool operator==(const IdentifiedAsset& a, const IdentifiedAsset& b) { return a.Id == b.Id; }
};
