#pragma once
#include "engine/data/content.h"

// Names something that happens in an animation, so that a misspelt name is found. Its file holds nothing else.
struct AnimationEventID : AssetObject {
    int GetHashName() const { return _hashedName; }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    int _hashedName = 0;
};
