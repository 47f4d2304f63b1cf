#include "level/darediris/DareDiriModel.h"

#include "core/time/ITimeService.h"
#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/darediris/DareDiriAnimationParameters.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/darediris/GlobalDareDiriSettings.h"
#include "level/markers/MovableMarkersResolutionHandler.h"
#include "level/obstacles/IObstacleView.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/obstacles/ObstacleModel.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/dress/MaterialSwapperManager.h"
#include "presentation/effects/particles/ParticleTrigger.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/visuals/LevelThemeVisuals.h"
#include "presentation/worldui/WorldUITrackingFactory.h"
#include "ui/tweening/TweenAnimator.h"

CONTENT(DareDiriModel, markerUITracker, artTransform, dropMarkerParticle, mergingParticle, revealsParticle,
        highlightParticle, mergeableOutline, mergeableOutlineColor, _bombLitParticle, _bombExplodeParticle,
        _afterMergeEffectsParticle, _obstacleUITracker)

NameHash DareDiriModel::NormalLevelUpAnimId() const { return DareDiriAnimationParameters::T_MERGED; }
NameHash DareDiriModel::DragBoolAnimParamId() const { return DareDiriAnimationParameters::B_DRAGGING; }

void DareDiriModel::Awake() {
    on([this](const ObstacleDestroyedEvent& destroyed) {
        if (_targetObstacle && _targetObstacle->IdPos() == destroyed.idPos) AimAt(nullptr);
    });
}

void DareDiriModel::Init(DareDiriInstance& bomb, DareDirisFactory& factory) {
    _bomb = &bomb;
    _factory = &factory;
    MovableMarkerModelBase::Init(bomb.Id(), factory.Settings());
    _obstacleUI = _worldUITrackingFactory->CreateWorldUITracking<IObstacleView>(_obstacleUITracker.get(),
                                                                                TrackedState::NonStatic);
    if (_obstacleUI) _obstacleUI->SetVisible(false);
}

void DareDiriModel::Clear() {
    AimAt(nullptr);
    if (_obstacleUI) _worldUITrackingFactory->ReturnWorldUI(_obstacleUI->RectTransform());
    _obstacleUI = {};
    MovableMarkerModelBase::Clear();
}

void DareDiriModel::RefreshLevel(bool levelUp) {
    RefreshLevelBadge(_bomb->LevelIndex());
    ReturnAllCharacterAssets();
    _artLoad = LoadInstanceArt(levelUp);
}

void DareDiriModel::ReturnAllCharacterAssets() {
    _artLoad.cancel();
    for (const auto& effect : {_bombLitParticle, _bombExplodeParticle, _afterMergeEffectsParticle})
        effect->DestroyDynamicParticle();
    MovableMarkerModelBase::ReturnAllCharacterAssets();
}

Task<> DareDiriModel::LoadInstanceArt(bool levelUp) {
    const DareDiriVisual& look = _factory->GetDareDiriVisual(_bomb->StateData().VariationType);
    const auto load = [this](const AssetReference& asset, SceneObject& parent) {
        return AddressableFactory::GetPooledAsset(asset.Address, *_scope, &parent, parent.position());
    };
    _currentInstanceVisuals = load(look.VisualElement, *artTransform);
    if (!_currentInstanceVisuals) co_return;
    const auto fill = [&](const Ref<ParticleTrigger>& slot, const AssetReference& effect, SceneObject* part = nullptr) {
        slot->SetDynamicParticle(load(effect, part ? *part : slot->object()));
    };
    auto* model = _currentInstanceVisuals->GetReference<ModelView>();
    fill(mergingParticle, look.MergeParticle);
    fill(revealsParticle, look.RevealParticle);
    fill(_bombLitParticle, look.BombLitParticle, model ? model->joint("spark") : nullptr);
    fill(_bombExplodeParticle, look.BombExplodeParticle);
    fill(_afterMergeEffectsParticle, look.AfterMergeParticle);
    if (auto* swapper = _currentInstanceVisuals->GetReference<MaterialSwapperManager>())
        swapper->SetMaterials({look.Material.get()});

    if (!levelUp) co_return ShowArt(*_currentInstanceVisuals);
    PlayNormalLevelUp();
    _afterMergeEffectsParticle->Play();
    co_await seconds(_afterMergeEffectsParticle->GetDuration());
    _afterMergeEffectsParticle->Stop();
}

void DareDiriModel::ShowMergePartnerAbove(bool isAbove) {
    SetMergeHovering(isAbove);
    _animator.SetBoolAnimation(DareDiriAnimationParameters::B_MERGE, isAbove);
}

void DareDiriModel::OnTouchBegan() {
    _aimedAt = _bomb->Pos();
    _timeService->AddBatchTick(callback(&DareDiriModel::UpdateEachFrameWhileHeld));
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

// The health bar's anchor moves with this model, so it has to be put back over the obstacle after every move.
void DareDiriModel::ShowDrop(const MarkerDrag& drag) {
    MovableMarkerModelBase::ShowDrop(drag);
    if (std::exchange(_aimedAt, drag.Landing) != drag.Landing)
        AimAt(_factory->TryGetTargetAt(drag.Origin, drag.Landing));
    if (_targetObstacle) _obstacleUITracker->object().setPosition(_targetHUDPosition);
}

void DareDiriModel::HideDrop() {
    MovableMarkerModelBase::HideDrop();
    _timeService->RemoveBatchTick(callback(&DareDiriModel::UpdateEachFrameWhileHeld));
}

void DareDiriModel::OnTouchUp(const Ray& touchInputRay) {
    MovableMarkerModelBase::OnTouchUp(touchInputRay);
    if (CanBeTouchedByPlayer()) AimAt(nullptr);  // clears the target, unless the bomb is about to explode
}

static Vec3 HealthBarOffset(const ObstacleGridObject& target, const GlobalDareDiriSettings& settings) {
    switch (target.Kind()) {
        case ObstacleKinds::Gate: return settings.DamageHudOffsetForGate;
        case ObstacleKinds::IncomeGenerator: return settings.DamageHudOffsetForIncomeGenerator;
        default: return settings.DamageHudOffsetForObstacle;
    }
}

void DareDiriModel::AimAt(ObstacleInstance* target) {
    const ObstacleInstance* before = _targetObstacle.get();
    if (!_obstacleUI || (!before && !target)) return;
    if (before != target) LeaveTarget();
    ShowFuse(target);
    if (!target) return publish(DareDiriStopHoveringOverApplicableTargetEvent{ID()});

    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    _targetObstacle = target;
    _targetHUDPosition =
        target->ModelWorldPosition() + HealthBarOffset(target->ObstacleLevelData, _factory->Settings());
    target->SetUILockedState(true);
    if (target->Model()) target->Model()->EnableUi(false);
    auto* pop = _obstacleUI->RectTransform()->object().getBelow<TweenAnimator>();
    if (pop && before && before != target) pop->Play();
    RefreshTargetObstacleHealthBar(true);
    publish(DareDiriHoveringOverApplicableTargetEvent{ID(), target->IdPos()});
}

void DareDiriModel::ShowFuse(bool burns) {
    burns ? _bombLitParticle->Play() : _bombLitParticle->Stop();
    _animator.SetBoolAnimation(DareDiriAnimationParameters::B_HOVERING_OVER_TARGET, burns);
    if (_obstacleUI) _obstacleUI->SetVisible(burns);
}

// Restores the obstacle's own health bar.
void DareDiriModel::LeaveTarget() {
    const Ref<ObstacleInstance> target = std::exchange(_targetObstacle, {});
    if (!target) return;
    target->SetUILockedState(false);
    if (!target->Model() || target->HasNoHealthRemaining()) return;
    target->Model()->EnableUi(true);
    target->UpdateHealthUi();
}

void DareDiriModel::RefreshTargetObstacleHealthBar(bool animate) {
    const ObstacleInstance& target = *_targetObstacle;
    const float now = float(target.HealthLeft() / target.MaxHealth);
    const float after = float(std::max(target.HealthLeft() - _bomb->ExplosiveDamage(), 0.0) / target.MaxHealth);
    _obstacleUI->SetBackgroundColor(target.ObstacleLevelData);
    _obstacleUI->RefreshLevel(target.LevelIndex(), target.RewardType);
    _obstacleUI->RefreshPulsatingHealthBar(std::min(now, 0.9999f));  // the bar hides itself when it is full
    _obstacleUI->ReduceHealthbar(now, after, animate);
}

void DareDiriModel::UpdateEachFrameWhileHeld() {
    if (_targetObstacle && _targetObstacle->CurrentTotalDPSApplied() > 0) RefreshTargetObstacleHealthBar(false);
}

Task<> DareDiriModel::RunExplosionAnim() {
    ShowFuse(false);
    _animator.TriggerAnimation(DareDiriAnimationParameters::T_SET_TO_BLOW);
    co_await seconds(_animator.GetAnimationTime("DareDiri_Explode_02_CLP", 0.95f));
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
    if (_currentInstanceVisuals) _currentInstanceVisuals->object().setActive(false);
    DestroyUI();
    LeaveTarget();
}

Task<> DareDiriModel::RunAfterExplosionAnim() {
    _bombExplodeParticle->Play();
    co_await seconds(1.25 * _bombExplodeParticle->GetDuration());
    _bombExplodeParticle->Stop();
}
