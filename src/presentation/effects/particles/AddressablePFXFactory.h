#pragma once
#include "engine/base/task.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"

class ParticleSystem;
class SceneObject;
class Scope;
struct ParticleSettings;

// Plays particle effects, each in an instance from the pools that goes back when the effect is over:
//
//     run(AddressablePFXFactory::AsyncPlayPfxAsset(MergeParticle, *_scope, object().position()));
//
// The task ends with the effect. If the task is ended or the token is cancelled, the effect ends at once.
namespace AddressablePFXFactory {
Task<> AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, Vec3 position, CancelToken token = {});
// If there is a parent, the position and the rotation are relative to the parent.
Task<> AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, SceneObject* parent, Vec3 position,
                         const Quat& rotation, CancelToken token = {});

// Estimates how many seconds pass until the last particle of a system has gone. With `includeChildren`, the systems
// below it count too.
float GetPfxSystemDuration(const ParticleSystem& system, bool includeChildren = true);
float EstimatePfxSystemDuration(const ParticleSettings& settings);
}  // namespace AddressablePFXFactory
