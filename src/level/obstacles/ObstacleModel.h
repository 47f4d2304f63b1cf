#pragma once
#include "engine/animation/tween.h"
#include "engine/base/scope.h"
#include "level/api/IGridModel.h"
#include "level/api/IHitable.h"
#include "level/obstacles/IObstacleView.h"
#include "presentation/input/ITouchable.h"
#include "presentation/worldui/CreateWorldUITracker.h"

class ConfigService;
class DynamicMonoManager;
class LevelObjectFactory;
class VisualShadowCard;
class WorldUITrackingFactory;

// The model of an obstacle. Abilities can replace its visuals. Shows a floating health bar, and publishes a message
// when the player taps the obstacle.
class ObstacleModel : public Component, public IGridModel, public IHitable, public ITouchable {
public:
    void Init(const ObstacleGridObject& obstacle, double maxHealth);
    void SpawnVisuals();
    void RefreshVisualModels();      // Reloads the visuals, for example when an ability changes them.
    void Return();                   // Returns the visuals and the health bar to their pools.
    bool DestroyOnComplete = false;  // false if the obstacle covers a building or a gate

    SceneObject* ArtParent() const override { return _artParent.get(); }
    void SetInteractable(bool interactable);
    void EnableUi(bool visible);
    void SetHealth(double currentHealth, std::optional<TimeSpan> timeTillDestroy);
    void PerformUiAction(ObstacleUiActionTypes action);
    void OnHit() override;

    // Previews how much health a time skip would take. If `consumed` is empty, the preview ends.
    void PreviewConsumedTime(double currentHealth, std::optional<TimeSpan> timeTillDestroy,
                             std::optional<TimeSpan> consumed, bool start);

    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::Obstacles; }
    bool CanBeTouchedByPlayer() const override { return _canBeTouchedByPlayer; }
    void SetCanBeTouchedByPlayer(bool can) { _canBeTouchedByPlayer = can; }
    void OnTouchDown(const Ray&) override {}
    void OnTouchUp(const Ray&) override;

protected:
    Ref<SceneObject> _artParent;  // if null, the obstacle has no visuals of its own
    Ref<CreateWorldUITracker> _obstacleUITracker;

private:
    void ReleaseVisuals();
    void ShowWear(float worn);
    void Shake(SceneObject& visual);
    float ShareOfHealth(double currentHealth) const;

    Inject<ConfigService> _configService;
    Inject<LevelObjectFactory> _levelObjectFactory;
    Ref<WorldUITrackingFactory> _worldUITrackingFactory;  // null if the level has no UI
    const ObstacleGridObject* _obstacle = nullptr;
    double _maxHealth = 1, _currentHealth = 1;
    float _shownWear = 0;
    std::vector<Ref<DynamicMonoManager>> _visuals;
    std::vector<Ref<VisualShadowCard>> _shadows;
    Ref<IObstacleView> _view;
    Motion _shake;
    bool _canBeTouchedByPlayer = true;
};
