#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/AssetReference.h"

// Stands on an object of a level, and names the element that floats over it.
class CreateWorldUITracker : public Component {
public:
    const AssetReference& GetPrefabToTrack() const { return PrefabToTrack; }

protected:
    AssetReference PrefabToTrack;
};
