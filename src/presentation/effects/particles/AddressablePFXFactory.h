#pragma once
#include "engine/base/task.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"

class ParticleSystem;
class Scope;
class SceneObject;
struct ParticleSettings;
struct PfxSettings;

// Plays particle effects, each in an instance from the pools that goes back when the effect is over:
//
//     run(AddressablePFXFactory::AsyncPlayPfxAsset(MergeParticle, *_scope, object().position()));
//
// The task is done when the effect is; ending it, or cancelling the token, ends the effect at once.
class AddressablePFXFactory {
public:
    static Task<> AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, Vec3 position, CancelToken token = {});
    // The place counts from the parent, if there is one.
    static Task<> AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, SceneObject* parent, Vec3 position,
                                    const Quat& rotation, CancelToken token = {});

    static void AssignSettings(const PfxSettings* settings);

    // Until the last particle of a system, or of all below it too, has gone.
    static float GetPfxSystemDuration(const ParticleSystem& system, bool includeChildren = true);
    static float EstimatePfxSystemDuration(const ParticleSettings& settings);

private:
    class Player;
    static Player& player();
};
