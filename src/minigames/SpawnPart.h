#pragma once
#include "engine/base/error.h"
#include "engine/scene/prefab.h"
#include "presentation/assets/AssetReference.h"

// Makes a piece of a mini-game from a prefab. If the prefab has no T, this throws.
template <class T>
T& SpawnPart(const AssetReference& source, SceneObject& parent) {
    T* part = spawn(source.Address, parent.scope(), &parent).get<T>();
    if (!part) throw Error("'{}' has no {}", source.Address, typeName<T>());
    return *part;
}
