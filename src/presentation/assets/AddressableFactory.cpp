#include "presentation/assets/AddressableFactory.h"

#include <map>
#include <memory>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/canvas/screen.h"
#include "engine/draw/sprites.h"
#include "engine/scene/template.h"
#include "presentation/assets/InstancePools.h"

static constexpr const char* invalidReference = "Tried to load an addressable object but the AssetId is invalid.";

struct AddressableFactory::Tables {
    // Whom a count belongs to: an asset, or an instance of a template.
    struct Holder {
        Life life;
        std::string address;
    };
    std::map<std::string, int, std::less<>> counts;
    std::map<const void*, Holder> holders;
    std::vector<Ref<InstancePools>> pools;
    Finisher finisher;

    InstancePools& poolsOf(Scope& scope) {
        std::erase_if(pools, [](const Ref<InstancePools>& each) { return !each; });
        for (const Ref<InstancePools>& each : pools) {
            if (&each->scope() == &scope) return *each;
        }
        auto* own = new InstancePools(scope);
        scope.own(own);
        return *pools.emplace_back(own);
    }

    bool count(std::string_view address) {
        if (address.empty()) {
            logWarning("Tried to load an addressable object but the addressableKey is invalid.");
            return false;
        }
        ++counts[std::string(address)];
        return true;
    }

    // The asset itself stands for the first of its counts only.
    void finish(std::string_view address, const void* asset, const Life& life) {
        if (!asset) {
            logError("Addressable Factory Custom Error: Asset Null - {}", address);
        } else if (counts.find(address)->second == 1) {
            holders[asset] = {life, std::string(address)};
        }
    }

    void release(const void* holder) {
        const auto found = holders.find(holder);
        if (found == holders.end()) return;
        const Holder held = found->second;
        holders.erase(found);
        const auto count = counts.find(held.address);
        if (!held.life.going() || count == counts.end() || --count->second > 0) return;
        counts.erase(count);
    }
};

AddressableFactory::Tables& AddressableFactory::tables() {
    static PerGame<std::shared_ptr<Tables>> tables;
    if (!*tables) tables = std::make_shared<Tables>();
    return **tables;
}
AddressableFactory::Finisher& AddressableFactory::finisher() { return tables().finisher; }

AssetObject* AddressableFactory::loadObject(std::string_view address) {
    if (!tables().count(address)) return nullptr;
    AssetObject* object = AssetPlace::of(address)->load();
    tables().finish(address, object, object ? lifeOf(*object) : Life());
    return object;
}

const Sprite* AddressableFactory::loadSprite(std::string_view address) {
    if (!tables().count(address)) return nullptr;
    const Sprite& sprite = Screen::current().sprites().find(address);
    const Sprite* found = sprite.path.empty() ? nullptr : &sprite;
    tables().finish(address, found, Life::always());
    return found;
}

bool AddressableFactory::loadTemplate(std::string_view address) {
    if (!tables().count(address)) return false;
    const Json& found = templateAt(address);
    tables().finish(address, found.isObject() ? &found : nullptr, Life::always());
    return found.isObject();
}

void AddressableFactory::logWrongType(const AssetObject& asset, const char* wanted) {
    logError("{} is no {}", asset.address(), wanted);
}

Task<Material*> AddressableFactory::AsyncLoadMaterialAsset(const AssetReferenceMaterial& reference) {
    if (reference.address().empty()) throw Error(invalidReference);
    return AsyncLoadObjectAsset<Material>(reference.address());
}

void AddressableFactory::PreLoadAsset(const AssetReference& reference) {
    if (reference.RuntimeKeyIsValid()) {
        loadTemplate(reference.Address);
    } else {
        logWarning("Tried to preload an addressable object but the AssetId is invalid.");
    }
}

Task<DynamicMonoManager*> AddressableFactory::AsyncLoadAsset(std::string_view address, Scope& scope,
                                                             SceneObject* parent, Vec3 newPosition) {
    DynamicMonoManager* instance =
        loadTemplate(address) ? GetPooledAsset(address, scope, parent, newPosition) : nullptr;
    if (!instance) return done(instance);
    if (parent) {
        instance->object().setLocalPosition({});
        instance->object().setLocalRotation({});
    }
    tables().holders[static_cast<Living*>(instance)] = {lifeOf(*instance), std::string(address)};
    return done(instance);
}

Task<DynamicMonoManager*> AddressableFactory::AsyncLoadAsset(const AssetReference& reference, Scope& scope,
                                                             SceneObject* parent) {
    if (!reference.RuntimeKeyIsValid()) throw Error(invalidReference);
    return AsyncLoadAsset(reference.Address, scope, parent, parent ? parent->position() : Vec3());
}

DynamicMonoManager* AddressableFactory::GetPooledAsset(std::string_view address, Scope& scope, SceneObject* parent,
                                                       Vec3 newPosition) {
    if (address.empty()) return nullptr;
    DynamicMonoManager* instance = tables().poolsOf(scope).take(std::string(address), parent, newPosition);
    if (!instance) logError("MissingItem: {}", address);
    return instance;
}

void AddressableFactory::PreSpawnAsset(std::string_view address, Scope& scope, int spawnAmounts) {
    if (loadTemplate(address)) tables().poolsOf(scope).add(std::string(address), spawnAmounts);
}

void AddressableFactory::ReturnPooledAsset(DynamicMonoManager* instance, bool forceInstantReturn) {
    if (!instance) return;
    try {
        tables().poolsOf(instance->object().scope()).park(*instance, forceInstantReturn);
    } catch (const std::exception& error) {
        logException(error);
    }
}

void AddressableFactory::ReleaseAddressable(const Living* assetOrInstance) { tables().release(assetOrInstance); }
void AddressableFactory::ReleaseAddressable(const Sprite* sprite) { tables().release(sprite); }

void AddressableFactory::ReleaseAllAddressables() {
    Tables& all = tables();
    for (const Ref<InstancePools>& pools : all.pools) {
        if (pools) pools->clear();
    }
    all.counts.clear();
    all.holders.clear();
}

int AddressableFactory::AssetReferenceCount(std::string_view address) {
    const auto found = tables().counts.find(address);
    return found == tables().counts.end() ? 0 : found->second;
}
