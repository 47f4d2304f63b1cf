#pragma once
#include "engine/base/error.h"
#include "engine/scene/prefab.h"
#include "presentation/assets/AssetReference.h"

// Spawns a prefab as a child of `parent`, and returns its component of type T. Throws if the prefab has none.
template <class T>
T& SpawnPart(const AssetReference& source, SceneObject& parent) {
    T* part = spawn(source.Address, parent.scope(), &parent).get<T>();
    if (!part) throw Error("'{}' has no {}", source.Address, typeName<T>());
    return *part;
}
