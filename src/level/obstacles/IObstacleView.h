#pragma once
#include <optional>

#include "core/time/TimeSpan.h"
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "presentation/api/WorldSpaceViews.h"

struct ObstacleGridObject;

ENUM(ObstacleUiActionTypes, None, Pulsate_Small, Pulsate_Medium, Pulsate_Large, Random)

// Whether a previewed time skip would break the obstacle (Complete) or only damage it (Partial).
ENUM(ObstacleViewPreviewState, None, Complete, Partial)

// The UI view that floats over an obstacle and shows its health. `health` is a fraction of the full health.
class IObstacleView : public IToggleableView {
public:
    virtual void Init(GridVector idPos) = 0;
    virtual void RefreshLevel(int levelIndex, ObstacleRewardTypes rewardType) = 0;
    virtual void SetBackgroundColor(const ObstacleGridObject& obstacle) = 0;
    virtual void RefreshHealthBar(float health) = 0;
    virtual void RefreshTimeLeft(double currentHealth, std::optional<TimeSpan> timeTillDestroy, float health) = 0;
    virtual void PerformUiAction(ObstacleUiActionTypes action) = 0;

    // These functions preview how much health a time skip or a bomb would take.

    virtual void SetPreviewState(ObstacleViewPreviewState state) = 0;
    virtual void ReduceHealthbar(float from, float to, bool start) = 0;
    virtual void RefreshPulsatingHealthBar(float health) = 0;
    virtual void CancelReduction() = 0;

protected:
    ~IObstacleView() = default;
};
