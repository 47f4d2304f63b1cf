#include "presentation/effects/particles/AddressablePFXFactory.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/particles/particle_system.h"
#include "presentation/assets/PooledInstance.h"
#include "presentation/effects/particles/PfxSettings.h"

static Task<> Play(Scope& scope, AssetReference assetId, Ref<SceneObject> parent, Vec3 position, Quat rotation,
                   CancelToken token) {
    if (!assetId.IsSet() || token.cancelled()) co_return;
    const PooledInstance instance(AddressableFactory::GetPooledAsset(assetId.Address, scope));
    if (!instance) {
        logError("[AddressablePFXFactory] Unable to load the display particle effect system '{}'", assetId.Address);
        co_return;
    }
    SceneObject& object = instance->object();
    auto* system = instance->GetReference<ParticleSystem>();
    if (!system) {
        logError("[AddressablePFXFactory] Unable to find the ParticleSystem component on the loaded asset '{}'",
                 object.name);
        co_return;
    }
    if (parent) {
        object.setParent(parent.get(), false);
        object.setLocalPosition(position);
        object.setLocalRotation(rotation);
    } else {
        object.setPosition(position);
        object.setRotation(rotation);
    }
    const auto* settings = scope.find<PfxSettings>();
    const float given = settings ? settings->GetDuration(assetId) : 0;
    system->play();
    const double end =
        Game::current().time() + (given > 0 ? given : AddressablePFXFactory::GetPfxSystemDuration(*system));
    co_await until([&] { return token.cancelled() || Game::current().time() >= end; });
}

Task<> AddressablePFXFactory::AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, Vec3 position,
                                                CancelToken token) {
    return Play(scope, assetId, nullptr, position, {}, token);
}

Task<> AddressablePFXFactory::AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, SceneObject* parent,
                                                Vec3 position, const Quat& rotation, CancelToken token) {
    return Play(scope, assetId, parent, position, rotation, token);
}

float AddressablePFXFactory::GetPfxSystemDuration(const ParticleSystem& system, bool includeChildren) {
    float longest = EstimatePfxSystemDuration(system.settings);
    if (!includeChildren) return longest;
    for (const ParticleSystem* each : system.object().allBelow<ParticleSystem>())
        longest = std::max(longest, EstimatePfxSystemDuration(each->settings));
    return longest;
}

float AddressablePFXFactory::EstimatePfxSystemDuration(const ParticleSettings& settings) {
    float emission = settings.duration;
    for (const ParticleBurst& burst : settings.bursts) emission = std::max(emission, burst.at);
    const float seconds = settings.delay + emission + settings.lifetime.most;
    return settings.timeScale > 0 ? seconds / settings.timeScale : seconds;  // even a frozen system (timeScale 0) ends
}
