#pragma once
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"

class Image;
class ParticleSystem;
class RewardWheelService;
class UILocLabelTextMesh;
struct RewardData;

// Shows what one slot of the wheel would pay now.
class RewardWheelSlice : public Component {
public:
    // Throws for kinds of rewards that the wheel does not support.
    void SetRewardData(const RewardData& reward, const RewardWheelService& wheel);

protected:
    Ref<Image> _icon;
    Ref<UILocLabelTextMesh> _amount;
};

// The reward wheel, drawn as a cake with lights around the rim, and its ticker, which marks the winning slot (widget
// rewards/wheel/Cake).
class RewardWheelView : public Component {
public:
    void RefreshRewards(const RewardWheelService& wheel);
    void RandomiseRotation();
    float GetRewardRotationByIndex(int index) const;  // the angle in degrees at which the slot is under the ticker

    void SpinTo(int index, const Timing& timing, Callback<> onStopped);
    void Halt();  // stops the wheel at once, without calling `onStopped`
    void EndCelebration();

protected:
    void Update() override;

    Ref<SceneObject> WheelTransform, TickerTransform;
    Ref<ParticleSystem> WheelSpinParticle, WheelSpinFinishedParticle;
    std::vector<Ref<RewardWheelSlice>> _slices;               // clockwise
    std::vector<Ref<SceneObject>> _pearlLights;               // clockwise
    float _pearlStepsAtRest = 2.5f, _pearlStepsTurning = 14;  // steps per second

private:
    void SetAngle(float degrees);
    void TickIfDue();
    void Stop();

    // In degrees. _angle and _nextTickRotation can exceed 360.
    float _angle = 0, _targetRotation = 0, _nextTickRotation = 0;
    Motion _spin, _flick;
    Callback<> _onStopped;
    double _pearlSteps = 0;
};
