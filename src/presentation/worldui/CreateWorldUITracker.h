#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/AssetReference.h"

// Names the prefab of the UI element that floats above its level object.
class CreateWorldUITracker : public Component {
public:
    const AssetReference& GetPrefabToTrack() const { return PrefabToTrack; }

protected:
    AssetReference PrefabToTrack;
};
