#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/AssetReference.h"

// On an object of a level: names the element that floats over it.
class CreateWorldUITracker : public Component {
public:
    const AssetReference& GetPrefabToTrack() const { return PrefabToTrack; }

protected:
    AssetReference PrefabToTrack;
};
