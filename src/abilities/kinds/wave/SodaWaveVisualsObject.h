#pragma once
#include "engine/animation/clip_event.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class ModelCopies;
class ModelView;
class WaveAccelerationController;

// Something that the soda flows around.
struct VisualObstacle {
    Vec3 Centre;
    float Radius = 0;
    friend bool operator==(const VisualObstacle&, const VisualObstacle&) = default;
};

// The model of a soda wave, scaled to the length of the wave. Its animation moves the front of the wave (the crest) and
// later also the rear (the shore). Obstacles in the flood between them get a ring of foam. The animation ends with the
// event "MarkAnimationComplete".
class SodaWaveVisualsObject : public Component, public ClipListener {
public:
    void RandomiseShapeSettings(float shapeValue);
    void SetVisualObstacles(std::vector<VisualObstacle> obstacles) { _obstacles = std::move(obstacles); }
    float WavefrontProgression() const;  // progress of the crest, from 0 to 1

    Task<> PlayAnimationAsync();  // ends when the animation is marked complete, or times out
    void MarkAnimationComplete() { _isComplete = true; }
    void SetAnimationState(bool play);
    void TestPlayAnimation();

protected:
    void LateUpdate() override;
    void OnDisable() override;
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

    std::vector<Ref<Animator>> _animators;
    std::string _startAnimationTriggerParameter = "start", _stopAnimationTriggerParameter = "idle";
    float _animationTimeoutDuration = 15;
    Ref<SceneObject> _front;  // the crest, which the animation moves from 0 to _length
    float _length = 10;
    Ref<WaveAccelerationController> _wavefrontController;  // the controller on the crest's model
    Ref<SceneObject> _shore, _flood;                       // _flood is one unit long before scaling
    std::vector<Ref<ModelView>> _displayShapeRenderers;
    std::string _shapePropertyName = "_Frequency";
    Ref<ModelCopies> _obstacleRenderer;  // draws the foam rings, at its own height; its model has a radius of 1

private:
    void SetFillLine(float share);
    void PlaceRings();

    std::vector<VisualObstacle> _obstacles;
    bool _isComplete = false;
};
