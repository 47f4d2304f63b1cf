#include "abilities/kinds/dragon/FlyingDragons.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "abilities/api/IAbilityHolder.h"
#include "abilities/framework/ObstacleSearch.h"
#include "collections/api/IMetaWumblePresenceService.h"
#include "core/config/GlobalElementRegister.h"
#include "engine/base/log.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

static Vec3 MovedTowards(Vec3 from, Vec3 to, float mostUnits) {
    const float distance = length(to - from);
    return distance <= mostUnits ? to : from + (to - from) * (mostUnits / distance);
}

static Quat TurnedTowards(const Quat& from, const Quat& to, float mostDegrees) {
    const float alike = std::abs(from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w);
    const float degrees = 2 * std::acos(std::min(alike, 1.f)) * 180 / std::numbers::pi_v<float>;
    return degrees <= mostDegrees ? to : slerp(from, to, mostDegrees / degrees);
}

void FlyingDragons::UpdateVisualiserElements(const Records& records, GridVector areaSize) {
    _orbits.clear();
    for (const auto& [instanceId, record] : records) {
        const std::optional<Vec3> place = PlaceAbove(*record);
        if (place && !_visualElements.contains(instanceId)) TakeOff(instanceId);
        if (!_visualElements.contains(instanceId)) continue;
        if (place)
            _orbits.push_back(Circle(_visualElements[instanceId], *place, areaSize));
        else
            Land(instanceId);
    }
}

std::optional<Vec3> FlyingDragons::PlaceAbove(const DragonsBreathLevelData& record) const {
    std::optional<Vec3> furthest;
    for (const DragonsBreathTargetArea& area : record.TargetAreas) {
        const Vec3 centre = TargetUtility::GetCenter(area, _search->GateRows(), _grid->MaxOccupiedZ());
        if (!furthest || centre.z > furthest->z) furthest = centre;
    }
    if (!furthest || furthest->z < float(_grid->CurrentBasePositionZ()) || furthest->z > float(_grid->MaxOccupiedZ()))
        return {};
    return *furthest + _settings.ModelDisplayOffset;
}

void FlyingDragons::TakeOff(int64_t instanceId) {
    const ElementId holderId = HolderOfInstance(instanceId);
    if (auto* presence = _scope->find<IMetaWumblePresenceService>()) {
        presence->LockFromSpawningMetaWumble(holderId, true);
        presence->RemoveMetaWumble(holderId);
    }
    const ModelClaim dragon = _modelCache->LoadModel(holderId);
    if (!dragon)
        return logError("[DragonsBreathPersistentListener] Unable to load the model for displaying {}",
                        holderId.ToString());
    _visualElements[instanceId] = dragon;
    dragon->Animator.SetBoolAnimation(NameHash(_settings.AnimatorPropertyIsFlying), true);
}

void FlyingDragons::Land(int64_t instanceId) {
    run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.DisappearAppearParticles, *_scope,
                                                 _visualElements[instanceId]->Visual->object().position()));
    _visualElements.erase(instanceId);
    const ElementId holderId = HolderOfInstance(instanceId);
    const auto* character = _elements->TryGetElement<IVisualisedCharacter>(holderId);
    auto* presence = _scope->find<IMetaWumblePresenceService>();
    if (!character || !presence) return;
    presence->LockFromSpawningMetaWumble(holderId, false);
    presence->AddMetaWumbleToSpawn(holderId, character->CharacterVisualElement(), true);
}

// Makes the dragon follow a point that moves along an ellipse. If the dragon is attacking, it flies to the ellipse
// afterwards. Otherwise it starts there.
Task<> FlyingDragons::Circle(ModelClaim dragon, Vec3 centre, GridVector areaSize) {
    bool jumps = !dragon->IsLocked;
    float turns = _settings.StartOrbitProgress;
    for (; dragon->Visual; co_await nextFrame()) {
        if (dragon->IsLocked) continue;
        SceneObject& model = dragon->Visual->object();
        const float time = float(Game::current().frameTime()), angle = turns * 2 * std::numbers::pi_v<float>;
        const Vec3 goal =
            centre + Vec3{std::sin(angle) * float(areaSize.x), 0, std::cos(angle) * float(areaSize.z)} / 4;
        const Vec3 next =
            jumps ? goal : MovedTowards(model.position(), goal, _settings.MaximumOrbitPositionDelta * time);
        model.setRotation(TurnedTowards(model.rotation(), FacingAlong(next - model.position()),
                                        _settings.MaximumOrbitRotationDelta * time));
        model.setPosition(next);
        turns = std::fmod(turns + _settings.OrbitSpeedMultiplier * time, 1.f);
        jumps = false;
    }
}
