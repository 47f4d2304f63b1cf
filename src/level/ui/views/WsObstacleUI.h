#pragma once
#include "core/config/ToggleMapping.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/obstacles/IObstacleView.h"
#include "level/ui/views/FloatingView.h"
#include "level/ui/views/ImageFillAnimator.h"

class ConfigService;
class Label;

// Floats above an obstacle. Shows the obstacle's level and health once it is damaged, and the time left while somebody
// is digging. If the obstacle contains a treat box, a button previews the contents. A level can have over a hundred of
// these views, so a view must not do any work per frame unless workers dig at its obstacle.
class WsObstacleUI : public ToggleableView<IObstacleView> {
public:
    void Init(GridVector idPos) override { _idPos = idPos; }
    void RefreshLevel(int levelIndex, ObstacleRewardTypes rewardType) override;
    void SetBackgroundColor(const ObstacleGridObject& obstacle) override;
    void RefreshHealthBar(float health) override;
    void RefreshTimeLeft(double currentHealth, std::optional<TimeSpan> timeTillDestroy, float health) override;
    void PerformUiAction(ObstacleUiActionTypes action) override;

    void SetPreviewState(ObstacleViewPreviewState state) override;
    void ReduceHealthbar(float from, float to, bool start) override;
    void RefreshPulsatingHealthBar(float health) override;
    void CancelReduction() override;

    void UI_ButtonTriggered();

protected:
    void Awake() override;
    void OnDisable() override { CancelReduction(); }  // the damage preview must not continue while the bar is hidden

    Ref<Label> levelNumText, timeLeftText;
    Ref<Image> progressImageFill, progressPulsatingImageFill, progressBackgroundColor;
    Ref<SceneObject> progressObj, triggerButtonGroup;
    std::vector<ToggleMapping<ObstacleViewPreviewState>> previewStateToggleMapping;
    float _roomForButton = 0;            // width reserved for the treat box button beside the health bar
    float _showTimeLeftDuration = 0.3f;  // seconds from the most recent RefreshTimeLeft until the time is hidden

private:
    Task<> ShowTimeLeft();
    Task<> Reduce();

    Inject<ConfigService> _configService;
    GridVector _idPos;
    ObstacleRewardTypes _obstacleRewardTypes{};
    ImageFillAnimator _health;
    Motion _pulse;

    Task<> _timeText;
    double _hideTimeAt = 0;
    int64_t _shownSeconds = -1;

    Task<> _reduction;
    bool _isReducing = false;
    std::optional<ObstacleViewPreviewState> _previewState;
    float _currentFill = 1, _targetFill = 1, _fillSpeed = 0;
};
