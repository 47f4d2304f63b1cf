#pragma once
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/DynamicMonoManager.h"

class Scope;

// Instances of templates, which come from pools and go back to them; those of a level end with it.
//
//     DynamicMonoManager* crate = AddressableFactory::GetPooledAsset("objects/Crate", *_scope);
//     …
//     AddressableFactory::ReturnPooledAsset(crate);
//
// What was read from a file stays loaded, as settings and scenes refer to it. The test LongMonth watches the memory.
namespace AddressableFactory {
// Active and in its place, with services from the scope; null, and a line in the log, if there can be none. Without a
// parent it hangs among the pools.
DynamicMonoManager* GetPooledAsset(const std::string& address, Scope& scope, SceneObject* parent = nullptr,
                                   Vec3 newPosition = {});
// At the place of the parent, and turned like it.
DynamicMonoManager* AttachPooledAsset(const std::string& address, SceneObject& parent);
// From inside a parent that is switched off, it can be had again from the next frame on, unless that is forced.
void ReturnPooledAsset(DynamicMonoManager* instance, bool forceInstantReturn = false);
void ClearPools();

// Readies what will be needed soon: instances, a template or a picture. Nothing happens for an empty address.
void PreSpawnAsset(const std::string& address, Scope& scope, int spawnAmounts = 1);
void PreLoadAsset(const AssetReference& reference);
bool PreLoadSprite(const std::string& address);  // false, and a line in the log, if there is no such picture
}  // namespace AddressableFactory
