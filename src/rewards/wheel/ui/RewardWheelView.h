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
    void SetRewardData(const RewardData& reward, const RewardWheelService& wheel);  // throws if the wheel never pays it

protected:
    Ref<Image> _icon;
    Ref<UILocLabelTextMesh> _amount;
};

// The wheel, which looks like a cake with pearls of light, and its ticker (widget rewards/wheel/Cake).
class RewardWheelView : public Component {
public:
    void RefreshRewards(const RewardWheelService& wheel);
    void RandomiseRotation();
    float GetRewardRotationByIndex(int index) const;  // the angle at which that slot is under the ticker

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

    float _angle = 0, _targetRotation = 0, _nextTickRotation = 0;  // _angle and _nextTickRotation go on beyond 360
    Motion _spin, _flick;
    Callback<> _onStopped;
    double _pearlSteps = 0;
};
