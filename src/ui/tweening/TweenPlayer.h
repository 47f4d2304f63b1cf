#pragma once
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"
#include "ui/tweening/TweenData.h"

// Plays an animation on its component's object, and can undo the changes. In content files, the animation is written as
// a TweenData. Declare the player as a field of its component:
//
//     TweenPlayer _onOpen{*this};
class TweenPlayer {
public:
    explicit TweenPlayer(Component& component) : _component(component) {}

    void Play();   // plays the animation from the start
    void Stop();   // leaves everything where it is; OnComplete is not called
    void Reset();  // restores what the most recent Play has changed
    bool IsAnimating() const { return _motion.running(); }
    Event<> OnComplete;  // never called for an animation that loops
    void SetDelay(float seconds) { _tween.delay = seconds; }

private:
    // A property of an object that can be animated.
    enum class Part { None, Scale, Position, LocalPosition, AnchoredPosition, Angles, LocalAngles, Opacity, Active };
    struct Step {
        Ref<SceneObject> target;
        const TweenData* tween;
        Part part;
        float start;  // when the step starts within the whole animation, in seconds
        enum { Waiting, Running, Over } state = Waiting;
        Vec3 from, to;
    };
    struct Rest {
        Ref<SceneObject> target;
        Part part;
        Vec3 value;
    };

    friend JsonConverter<TweenPlayer>;
    static Part PartOf(AnimationType type);
    static std::string ProblemWith(SceneObject* target, const TweenData& tween, const SceneObject& root);
    static Vec3 Get(SceneObject& target, Part part);
    static void Set(SceneObject& target, Part part, Vec3 value);
    float AddSteps(const TweenData& tween, float start, std::string& problems);
    void MoveTo(float time);
    void Begin(Step& step);

    Component& _component;
    TweenData _tween;
    std::vector<Step> _steps;  // sorted by start time
    std::vector<Rest> _rest;
    Motion _motion;
};
JSON_CONVERTER(TweenPlayer)
