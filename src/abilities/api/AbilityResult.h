#pragma once
#include <memory>

#include "abilities/api/BaseAbility.h"
#include "engine/base/task.h"
#include "engine/math/math.h"

// Describes what a triggered ability is about to do. The ability takes effect when its result is resolved, at the right
// moment of the animation. That can be seconds later, so results store cells and IDs, never pointers.
class AbilityResult : public std::enable_shared_from_this<AbilityResult> {
public:
    virtual ~AbilityResult() = default;
    virtual Json GetAbilityData() const = 0;  // the result's parameters for analytics

    // Resolve() calls all resolvers in the order in which they were added, and then all `onComplete` callbacks.
    // Callbacks that are added after that are called immediately.
    void AddResolver(const Callback<AbilityResult&>& resolver);
    void AddOnMarkComplete(const Callback<>& onComplete);

    void Resolve();  // does nothing if the result is already resolved
    bool IsResolved() const { return _isResolved; }
    CancelToken ResolveToken;  // once this is cancelled, Resolve() does nothing

    VisualisationTypes BlockVisualisations = VisualisationTypes::None;
    float ActivationCustomCooldownTime = 0;  // cooldown of the ability's activation popup, in real-time seconds

private:
    std::vector<Callback<AbilityResult&>> _resolvers;
    std::vector<Callback<>> _onMarkComplete;
    bool _isResolved = false;
};

// A result with a position in the world: where the ability acts, or where it comes from.
class PositionalAbilityResult : public AbilityResult {
public:
    Vec3 WorldPosition;
};

// A result whose projectiles fly from one source to all targets.
class IDamageTargetResult {
public:
    virtual int TargetCount() const = 0;
    virtual Vec3 GetSourcePosition() const = 0;
    virtual Vec3 GetTargetPosition(int index) const = 0;

protected:
    ~IDamageTargetResult() = default;
};

// A result with a separate position for the casting Wumble. With other results, the Wumble appears at their
// WorldPosition.
class IWumbleSpawnPositionResult {
public:
    Vec3 WumbleSpawnPosition;

protected:
    virtual ~IWumbleSpawnPositionResult() = default;
};
