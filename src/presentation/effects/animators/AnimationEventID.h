#pragma once
#include "engine/data/content.h"

// The name of an animation event. Each event has its own file, which contains nothing but the type, so that a misspelt
// name is reported.
struct AnimationEventID : AssetObject {
    int GetHashName() const { return _hashedName; }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    int _hashedName = 0;
};
