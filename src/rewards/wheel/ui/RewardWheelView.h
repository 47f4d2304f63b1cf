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
    void SetRewardData(const RewardData& reward, const RewardWheelService& wheel);  // throws for what is never paid

protected:
    Ref<Image> _icon;
    Ref<UILocLabelTextMesh> _amount;
};

// The cake with its slices, pearls and ticker (widget rewards/wheel/Cake). It turns to the slot that it is told.
class RewardWheelView : public Component {
public:
    void RefreshRewards(const RewardWheelService& wheel);
    void RandomiseRotation();
    float GetRewardRotationByIndex(int index) const;  // the angle at which that slot is under the ticker

    void SpinTo(int index, const Timing& timing, Callback<> onStopped);
    void Halt();  // where it is, and without calling back
    void EndCelebration();

protected:
    void Update() override;

    Ref<SceneObject> WheelTransform, TickerTransform;
    Ref<ParticleSystem> WheelSpinParticle, WheelSpinFinishedParticle;
    std::vector<Ref<RewardWheelSlice>> _slices;               // clockwise
    std::vector<Ref<SceneObject>> _pearlLights;               // likewise
    float _pearlStepsAtRest = 2.5f, _pearlStepsTurning = 14;  // in a second

private:
    void SetAngle(float degrees);
    void TickIfDue();
    void Stop();

    float _angle = 0, _targetRotation = 0, _nextTickRotation = 0;  // the first and the last go on beyond 360
    Motion _spin, _flick;
    Callback<> _onStopped;
    double _pearlSteps = 0;
};
