#include "level/obstacles/ObstacleModel.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/physics/collider.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "level/api/LevelObjectRequests.h"
#include "level/grid/LevelGridSettings.h"
#include "level/layout/LevelObjectFactory.h"
#include "level/pickups/HiddenPickupHints.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/dress/FlashMaterialTrigger.h"
#include "presentation/visuals/VisualShadowCard.h"
#include "presentation/worldui/WorldUITrackingFactory.h"

CONTENT(ObstacleModel, DestroyOnComplete, _artParent, _obstacleUITracker)

void ObstacleModel::Init(const ObstacleGridObject& obstacle, double maxHealth) {
    _obstacle = &obstacle;
    _maxHealth = _currentHealth = maxHealth;
}

void ObstacleModel::SpawnVisuals() {
    _worldUITrackingFactory = object().scope().find<WorldUITrackingFactory>();
    if (_obstacleUITracker && _worldUITrackingFactory && !_view) {
        _view = _worldUITrackingFactory->CreateWorldUITracking<IObstacleView>(_obstacleUITracker.get(),
                                                                              TrackedState::Static);
        if (_view) {
            _view->Init(_obstacle->IdPos);
            _view->RefreshLevel(_obstacle->LevelIndex, _obstacle->ObstacleRewardType);
            _view->SetBackgroundColor(*_obstacle);
            _view->SetVisible(true);
        }
    }
    RefreshVisualModels();
}

void ObstacleModel::RefreshVisualModels() {
    ReleaseVisuals();
    if (!_artParent) return;
    auto answers =
        askAll<RequestedObstacleVisualsEvent>(RequestObstacleVisualsEvent{_obstacle->IdPos, object().position()});
    if (answers.empty()) {
        return logError("[ObstacleModel] Unable to process visuals for '{}', no responses were received for {}",
                        object().name, _obstacle->IdPos.ToString());
    }
    std::ranges::sort(answers, std::greater(), &RequestedObstacleVisualsEvent::Priority);
    for (const RequestedObstacleVisualsEvent& answer : answers) {
        DynamicMonoManager* visual = _levelObjectFactory->SpawnVisualElement(object(), answer.VisualAddress);
        if (visual) {
            _visuals.push_back(visual);
            if (auto* shadow = visual->GetReference<VisualShadowCard>()) {
                _shadows.push_back(shadow);
                shadow->object().setParent(&object());
            }
        } else if (!answer.VisualAddress.empty()) {
            logError("[ObstacleModel] Attempted to load display visuals '{}', but failed to load the model",
                     answer.VisualAddress);
        }
        if (answer.Type == DisplayType::Base) break;
    }
    ShowWear(float(1 - _currentHealth / _maxHealth));
    if (_visuals.empty()) logError("[ObstacleModel] Failed to load any visuals to represent the obstacle");
}

// Makes the obstacle smaller and flatter as it loses health. `worn` is the fraction of health lost.
void ObstacleModel::ShowWear(float worn) {
    _shownWear = worn;
    for (const Ref<DynamicMonoManager>& visual : _visuals) {
        auto* model = visual ? visual->GetReference<ModelView>() : nullptr;
        if (model) model->setShape("worn", clamp(worn, 0.f, 1.f));
    }
}

void ObstacleModel::ReleaseVisuals() {
    _shake.stop();
    ShowWear(0);
    for (const Ref<VisualShadowCard>& shadow : _shadows) {
        if (shadow) shadow->ReturnCard();
    }
    for (const Ref<DynamicMonoManager>& visual : _visuals) {
        if (!visual) continue;
        visual->object().setLocalRotation({});
        AddressableFactory::ReturnPooledAsset(visual.get(), true);
    }
    _shadows.clear();
    _visuals.clear();
}

void ObstacleModel::Return() {
    ReleaseVisuals();
    if (_view && _worldUITrackingFactory) _worldUITrackingFactory->ReturnWorldUI(_view->RectTransform());
    _view = {};
}

void ObstacleModel::SetInteractable(bool interactable) {
    auto* collider = object().get<Collider>();
    if (!collider) return logError("[ObstacleModel] Missing collider reference on '{}'", object().name);
    collider->setEnabled(interactable);
}

void ObstacleModel::EnableUi(bool visible) {
    if (_view) _view->SetVisible(visible);
}

// Returns the remaining health as a fraction. It is always below 1 for a damaged obstacle, so that its bar is not full.
float ObstacleModel::ShareOfHealth(double currentHealth) const {
    const float share = float(currentHealth / _maxHealth);
    return share >= 1 && currentHealth < _maxHealth ? 0.9999f : share;
}

void ObstacleModel::SetHealth(double currentHealth, std::optional<TimeSpan> timeTillDestroy) {
    _currentHealth = currentHealth;
    // Update the shape only in steps of 3 %, which are too small to notice.
    const float worn = float(1 - currentHealth / _maxHealth);
    if (worn >= _shownWear + 0.03f || worn < _shownWear) ShowWear(worn);
    if (!_view) return;
    const float share = ShareOfHealth(currentHealth);
    _view->SetVisible(true);
    _view->RefreshHealthBar(share);
    _view->RefreshTimeLeft(currentHealth, timeTillDestroy, share);
}

void ObstacleModel::PerformUiAction(ObstacleUiActionTypes action) {
    if (_view) _view->PerformUiAction(action);
}

void ObstacleModel::PreviewConsumedTime(double currentHealth, std::optional<TimeSpan> timeTillDestroy,
                                        std::optional<TimeSpan> consumed, bool start) {
    if (!_view) return;
    if (!timeTillDestroy || !consumed) {
        _view->SetPreviewState(ObstacleViewPreviewState::None);
        _view->RefreshPulsatingHealthBar(1);
        _view->CancelReduction();
        return;
    }
    const float before = clamp(ShareOfHealth(currentHealth), 0.f, 1.f);
    const double skipped = double(consumed->Ticks) / double(std::max<int64_t>(timeTillDestroy->Ticks, 1));
    const float left = float(1 - clamp(skipped, 0.0, 1.0));
    _view->SetPreviewState(left <= 0 ? ObstacleViewPreviewState::Complete : ObstacleViewPreviewState::Partial);
    _view->ReduceHealthbar(before, before * left, start);
    _view->RefreshPulsatingHealthBar(before);
}

void ObstacleModel::OnHit() {
    for (const Ref<DynamicMonoManager>& visual : _visuals) {
        if (!visual) continue;
        if (auto* animator = visual->GetReference<Animator>()) {
            animator->setTrigger("OnHit");
            animator->setFloat("Progress", float(1 - _currentHealth / _maxHealth));
            return;
        }
        auto* flash = visual->GetReference<FlashMaterialTrigger>();
        if (!flash) return;
        flash->TriggerFlash(_configService->GetGlobalConfig<LevelGridSettings>().ObstacleTweenData);
        Shake(flash->object());
    }
}

void ObstacleModel::Shake(SceneObject& visual) {
    const HitableTweenData& data = _configService->GetGlobalConfig<LevelGridSettings>().ObstacleTweenData;
    const Ref<SceneObject> shaken = &visual;
    const auto lean = [&](Vec3 from, Vec3 to) {
        return tween(*this, {data.Duration}, from, to, [shaken](Vec3 angles) {
            if (shaken) shaken->setLocalRotation(Quat::fromEuler(angles));
        });
    };
    _shake.stop();
    _shake = MotionSequence(*this)
                 .add(lean({}, data.Offset))
                 .add(lean(data.Offset, data.Offset * -1.f))
                 .add(lean(data.Offset * -1.f, {}));
}

void ObstacleModel::OnTouchUp(const Ray&) {
    if (!HiddenPickupHints::TakeUnderFinger()) publish(ObstacleTappedEvent{_obstacle->IdPos, object().position()});
}
