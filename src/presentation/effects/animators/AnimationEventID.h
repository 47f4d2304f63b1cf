#pragma once
#include "engine/data/content.h"

// Names something that happens in an animation. Each name has a file, which holds nothing else, so that a misspelt name
// is found.
struct AnimationEventID : AssetObject {
    int GetHashName() const { return _hashedName; }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    int _hashedName = 0;
};
