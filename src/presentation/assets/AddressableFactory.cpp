#include "presentation/assets/AddressableFactory.h"

#include "engine/base/attempt.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/canvas/screen.h"
#include "engine/draw/sprites.h"
#include "engine/scene/prefab.h"
#include "presentation/assets/InstancePools.h"

static PerGame<std::vector<Ref<InstancePools>>> allPools;  // one for each scope that has used pools

static InstancePools& poolsOf(Scope& scope) {
    std::erase_if(*allPools, [](const Ref<InstancePools>& each) { return !each; });
    for (const Ref<InstancePools>& each : *allPools) {
        if (&each->scope() == &scope) return *each;
    }
    auto* own = new InstancePools(scope);
    scope.own(own);
    return *allPools->emplace_back(own);
}

DynamicMonoManager* AddressableFactory::GetPooledAsset(const std::string& address, Scope& scope, SceneObject* parent,
                                                       Vec3 newPosition) {
    if (address.empty()) return nullptr;
    DynamicMonoManager* instance = poolsOf(scope).take(address, parent, newPosition);
    if (!instance) logError("MissingItem: {}", address);
    return instance;
}

DynamicMonoManager* AddressableFactory::AttachPooledAsset(const std::string& address, SceneObject& parent) {
    DynamicMonoManager* instance = GetPooledAsset(address, parent.scope(), &parent, parent.position());
    if (instance) instance->object().setLocalRotation({});
    return instance;
}

void AddressableFactory::ReturnPooledAsset(DynamicMonoManager* instance, bool forceInstantReturn) {
    if (instance) attempt([&] { poolsOf(instance->object().scope()).park(*instance, forceInstantReturn); });
}

void AddressableFactory::ClearPools() {
    for (const Ref<InstancePools>& pools : *allPools) {
        if (pools) pools->clear();
    }
}

void AddressableFactory::PreSpawnAsset(const std::string& address, Scope& scope, int spawnAmounts) {
    if (!address.empty()) poolsOf(scope).add(address, spawnAmounts);
}

void AddressableFactory::PreLoadAsset(const AssetReference& reference) {
    if (reference.IsSet()) prefabAt(reference.Address);
}

bool AddressableFactory::PreLoadSprite(const std::string& address) {
    return address.empty() || !Screen::current().sprites().find(address).path.empty();
}
