#pragma once
#include "engine/base/task.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"

class ParticleSystem;
class SceneObject;
class Scope;
struct ParticleSettings;

// Plays particle effects, using pooled instances:
//
//     run(AddressablePFXFactory::AsyncPlayPfxAsset(MergeParticle, *_scope, object().position()));
//
// The task completes when the effect is over. Ending the task or cancelling the token stops the effect immediately.
namespace AddressablePFXFactory {
Task<> AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, Vec3 position, CancelToken token = {});
// If there is a parent, the position and the rotation are relative to the parent.
Task<> AsyncPlayPfxAsset(const AssetReference& assetId, Scope& scope, SceneObject* parent, Vec3 position,
                         const Quat& rotation, CancelToken token = {});

// Estimates the seconds until the last particle of a system is gone. Includes the systems of child objects if
// `includeChildren` is set.
float GetPfxSystemDuration(const ParticleSystem& system, bool includeChildren = true);
float EstimatePfxSystemDuration(const ParticleSettings& settings);
}  // namespace AddressablePFXFactory
