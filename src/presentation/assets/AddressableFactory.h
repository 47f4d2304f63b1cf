#pragma once
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/DynamicMonoManager.h"

class Scope;

// Object pools for prefab instances. A level's instances are destroyed with the level.
//
//     DynamicMonoManager* crate = AddressableFactory::GetPooledAsset("objects/Crate", *_scope);
//     …
//     AddressableFactory::ReturnPooledAsset(crate);
//
// Loaded files stay in memory, because settings and scenes refer to them. The test LongMonth monitors memory use.
namespace AddressableFactory {
// Returns an active instance at `newPosition`, with its services injected from the scope. Without a parent, the
// instance stays a child of its pool. Returns null if the address is empty or the prefab cannot be spawned.
DynamicMonoManager* GetPooledAsset(const std::string& address, Scope& scope, SceneObject* parent = nullptr,
                                   Vec3 newPosition = {});
// Like GetPooledAsset, but attaches the instance to the parent, with the parent's position and rotation.
DynamicMonoManager* AttachPooledAsset(const std::string& address, SceneObject& parent);
// Returns an instance to its pool. If the instance's parent is inactive, this happens in the next frame, unless
// `forceInstantReturn` is set.
void ReturnPooledAsset(DynamicMonoManager* instance, bool forceInstantReturn = false);
void ClearPools();

// These functions preload instances, a prefab, or the size of a sprite. The sprite's image is only loaded on first use.
// An empty address is ignored.
void PreSpawnAsset(const std::string& address, Scope& scope, int spawnAmounts = 1);
void PreLoadAsset(const AssetReference& reference);
bool PreLoadSprite(const std::string& address);  // returns false if the sprite is missing or damaged
}  // namespace AddressableFactory
