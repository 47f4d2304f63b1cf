#include "presentation/effects/particles/AddressablePFXFactory.h"

#include <algorithm>
#include <memory>

#include "engine/base/log.h"
#include "engine/particles/particle_system.h"
#include "presentation/assets/PooledInstance.h"
#include "presentation/effects/particles/PfxSettings.h"

class AddressablePFXFactory::Player : public Living {
public:
    ~Player() override { end(); }

    Task<> Play(AssetReference assetId, Scope* scope, Ref<SceneObject> parent, bool hasParent, Vec3 position,
                Quat rotation, CancelToken token) {
        if (!assetId.RuntimeKeyIsValid()) co_return;
        const PooledInstance instance(co_await AddressableFactory::AsyncLoadAsset(assetId, *scope));
        if (!instance) {
            logError("[{}] Unable to load the display particle effect system '{}'", "AddressablePFXFactory",
                     assetId.Address);
            co_return;
        }
        if (token.cancelled() || (hasParent && !parent)) co_return;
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
        const float given = settings ? settings->GetDuration(assetId) : 0;
        system->play();
        const double end = Game::current().time() + (given > 0 ? given : GetPfxSystemDuration(*system));
        co_await until([&] { return token.cancelled() || Game::current().time() >= end; });
    }

    Ref<const PfxSettings> settings;
};

AddressablePFXFactory::Player& AddressablePFXFactory::player() {
    static PerGame<std::shared_ptr<Player>> player;
    if (!*player) player = std::make_shared<Player>();
    return **player;
}

void AddressablePFXFactory::AssignSettings(const PfxSettings* settings) {
    player().settings = Ref<const PfxSettings>(settings);
}

Task<> AddressablePFXFactory::AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, Vec3 position,
                                                CancelToken token) {
    return AsyncPlayPfxAsset(assetId, scope, nullptr, position, {}, token);
}

Task<> AddressablePFXFactory::AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, SceneObject* parent,
                                                Vec3 position, const Quat& rotation, CancelToken token) {
    return player().Play(assetId, &scope, Ref<SceneObject>(parent), parent, position, rotation, token);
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
    return settings.timeScale > 0 ? seconds / settings.timeScale : seconds;  // a system that stands still ends too
}
