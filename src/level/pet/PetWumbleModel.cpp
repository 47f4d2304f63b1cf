#include "level/pet/PetWumbleModel.h"

#include <utility>

#include "collections/api/IPetOutfits.h"
#include "engine/scene/prefab.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/WorkerMessages.h"
#include "level/markers/IMovableMarkerView.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleInstance.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "presentation/effects/SplashDamageController.h"
#include "presentation/effects/animators/AnimatorEventReceiver.h"
#include "presentation/effects/particles/ParticleTrigger.h"
#include "presentation/worldui/CreateWorldUITracker.h"

namespace {
// The pet's animator parameters, in addition to those of a worker.
struct PetWumbleAnimationParameters : WorkerAnimationParameters {
    static constexpr NameHash ISACTIVE = "PetActive", PATWUMBLE = "PatWumble";
    // JumpToMapTypeSelect picks one of the jump animations (0 to 2), OutlookIdleSelector one of the idle animations (1
    // to 3).
    static constexpr NameHash JUMPONBOARD = "JumpOnBoard", JumpToMapTypeSelect = "JumpToMapTypeSelect";
    static constexpr NameHash IDLEFIDGET = "IdleFidget", OUTLOOKIDLE = "OutlookIdleSelector";
};
}  // namespace

CONTENT(PetWumbleModel, markerUITracker, artTransform, dropMarkerParticle, dropDirectionParticle, mergingParticle,
        revealsParticle, highlightParticle, mergeableOutline, mergeableOutlineColor, sleepingParticle, eatingParticle,
        nonObstacleEatingParticle, critParticle, splashParticle, splashCritParticle, splashLink)

static constexpr double LongestPat = 0.35;

WorkerFactoryBase& PetWumbleModel::WorkerFactory() const { return *_petWumbleFactory; }

const CharacterVisualElement* PetWumbleModel::GetOverrideCharacterVisuals() {
    const auto* outfits = object().scope().find<IPetOutfits>();
    const PetOutfitInfo worn = outfits ? outfits->DescribeSelectedOutfit() : PetOutfitInfo();
    if (worn.Visual) _selectedStyleID = worn.ID;
    return worn.Visual;
}

AnimatorEventReceiver* PetWumbleModel::EventReceiver() const {
    return _currentInstanceVisuals ? _currentInstanceVisuals->GetReference<AnimatorEventReceiver>() : nullptr;
}

void PetWumbleModel::OnTouchDown(const Ray& touchInputRay) {
    if (_petWumbleFactory->IsPetWumbleActive()) return WorkerModelBase::OnTouchDown(touchInputRay);
    _patBeganAt = Game::current().realTime();
}

void PetWumbleModel::OnDragUpdate(const Ray& touchInputRay) {
    _patBeganAt = {};
    WorkerModelBase::OnDragUpdate(touchInputRay);
}

// A touch that started as a pat never ends as a drag, or vice versa, even if the pet becomes active or inactive during
// the touch.
void PetWumbleModel::OnTouchUp(const Ray& touchInputRay) {
    const std::optional<double> began = std::exchange(_patBeganAt, {});
    if (!began) return WorkerModelBase::OnTouchUp(touchInputRay);
    const bool isPat = Game::current().realTime() - *began < LongestPat;
    if (isPat && !_petWumbleFactory->IsPetWumbleActive()) OnPat();
}

void PetWumbleModel::ShowActive(bool isActive, int levelIndex) {
    _animator.SetBoolAnimation(PetWumbleAnimationParameters::ISACTIVE, isActive);
    if (!isActive) {
        KillParticles();
        return DestroyUI();
    }
    CreateUI();
    if (MarkerUI()) MarkerUI()->SetBackgroundUI(true);
    RefreshLevelBadge(levelIndex);
}

void PetWumbleModel::Jump(int kind) {
    _animator.SetIntAnimation(PetWumbleAnimationParameters::JumpToMapTypeSelect, kind);
    _animator.TriggerAnimation(PetWumbleAnimationParameters::JUMPONBOARD);
}

void PetWumbleModel::Fidget(int kind) {
    _animator.SetIntAnimation(PetWumbleAnimationParameters::OUTLOOKIDLE, kind);
    _animator.TriggerAnimation(PetWumbleAnimationParameters::IDLEFIDGET);
}

void PetWumbleModel::Purr() {
    KillParticles();
    _animator.TriggerAnimation(PetWumbleAnimationParameters::PATWUMBLE);
    if (revealsParticle) revealsParticle->Play(true);
}

std::optional<GridVector> PetWumbleModel::SplashedObstacle() const {
    const PetWumbleInstance* pet = _petWumbleFactory->MainPetWumbleInstance();
    const std::optional<GridVector> cell = pet && _lastObstacleHitPos ? pet->SplashedCell() : std::nullopt;
    return cell && _targetInfoProvider->IsViableTargetAt(*cell) ? cell : std::nullopt;
}

// Purely visual: obstacles lose health continuously, not per bite. Always returns false, even on a critical hit.
bool PetWumbleModel::Bite() {
    const bool isCritical = WorkerModelBase::Bite();
    UpdateSplashVisual();
    if (!_splashDamageTarget) return false;
    const GridVector cell = *_splashDamageTarget;
    publish(ObstacleOnHitEvent{.ObstaclePosId = cell});
    const auto playThere = [cell](ParticleTrigger& effect) {
        effect.object().setPosition(cell.ToVec3XZ());
        effect.Play(true);
    };
    playThere(*splashParticle);
    if (isCritical || _targetInfoProvider->ShouldAlwaysCritOnHit(cell)) playThere(*splashCritParticle);
    return false;
}

void PetWumbleModel::SetObstacleTargeted(std::optional<GridVector> target) {
    WorkerModelBase::SetObstacleTargeted(target);
    // The animator loses this value when the art is hidden or replaced. The pet would then not fall asleep.
    _animator.SetBoolAnimation(PetWumbleAnimationParameters::ISACTIVE, _petWumbleFactory->IsPetWumbleActive());
    UpdateSplashVisual();
}

void PetWumbleModel::UpdateSplashVisual() {
    const std::optional<GridVector> cell = SplashedObstacle();
    if (std::exchange(_splashDamageTarget, cell) == cell) return;
    splashLink->ClearJubblePairs();
    if (!cell) return splashLink->StopSplashDamage();
    splashLink->AddJubblePair(_targetInfoProvider->TryGetObstacleAtTransform(*_lastObstacleHitPos),
                              _targetInfoProvider->TryGetObstacleAtTransform(*cell));
    splashLink->StartSplashDamage();
}
