#pragma once
#include <memory>

#include "abilities/api/BaseAbility.h"
#include "engine/base/task.h"
#include "engine/math/math.h"

// Says what a triggered ability is about to do. The result takes effect when it is resolved, which its display does at
// the right moment. Seconds may pass until then, so a result keeps cells and ids, never pointers.
class AbilityResult : public std::enable_shared_from_this<AbilityResult> {
public:
    virtual ~AbilityResult() = default;
    virtual Json GetAbilityData() const = 0;  // returns what analytics report about the result

    // Resolving the result calls all resolvers in the order in which they were added, and then all `onComplete`. A
    // callback that is added later is called at once.
    void AddResolver(const Callback<AbilityResult&>& resolver);
    void AddOnMarkComplete(const Callback<>& onComplete);

    void Resolve();  // only the first call counts
    bool IsResolved() const { return _isResolved; }
    CancelToken ResolveToken;  // once this is cancelled, the result is never resolved

    VisualisationTypes BlockVisualisations = VisualisationTypes::None;
    float ActivationCustomCooldownTime = 0;  // real seconds between two popups of this ability

private:
    std::vector<Callback<AbilityResult&>> _resolvers;
    std::vector<Callback<>> _onMarkComplete;
    bool _isResolved = false;
};

// A result that acts at or from a place.
class PositionalAbilityResult : public AbilityResult {
public:
    Vec3 WorldPosition;
};

// A result whose projectiles fly from a source to each of its targets.
class IDamageTargetResult {
public:
    virtual int TargetCount() const = 0;
    virtual Vec3 GetSourcePosition() const = 0;
    virtual Vec3 GetTargetPosition(int index) const = 0;

protected:
    ~IDamageTargetResult() = default;
};

// A result whose Wumble casts somewhere else than at the result's WorldPosition.
class IWumbleSpawnPositionResult {
public:
    Vec3 WumbleSpawnPosition;

protected:
    virtual ~IWumbleSpawnPositionResult() = default;
};
