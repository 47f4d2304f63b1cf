#pragma once
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/DynamicMonoManager.h"

class Scope;

// Hands out instances of prefabs from pools, and takes them back. The instances of a level end with the level.
//
//     DynamicMonoManager* crate = AddressableFactory::GetPooledAsset("objects/Crate", *_scope);
//     …
//     AddressableFactory::ReturnPooledAsset(crate);
//
// What was read from a file stays loaded, as settings and scenes refer to it. The test LongMonth watches the memory.
namespace AddressableFactory {
// Returns an active instance that stands at `newPosition` and gets its services from the scope. Without a parent, the
// instance stays a child of its pool. Returns null if the address is empty or the instance cannot be made.
DynamicMonoManager* GetPooledAsset(const std::string& address, Scope& scope, SceneObject* parent = nullptr,
                                   Vec3 newPosition = {});
// Returns an instance that stands at the parent's place, and is turned like the parent.
DynamicMonoManager* AttachPooledAsset(const std::string& address, SceneObject& parent);
// Gives an instance back to its pool. If the instance's parent is switched off, the instance returns only in the next
// frame, unless `forceInstantReturn` is set.
void ReturnPooledAsset(DynamicMonoManager* instance, bool forceInstantReturn = false);
void ClearPools();

// These functions prepare what will be needed soon: instances, a prefab or a picture. Nothing happens for an empty
// address.
void PreSpawnAsset(const std::string& address, Scope& scope, int spawnAmounts = 1);
void PreLoadAsset(const AssetReference& reference);
bool PreLoadSprite(const std::string& address);  // false, and a line in the log, if there is no such picture
}  // namespace AddressableFactory
