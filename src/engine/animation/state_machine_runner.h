#pragma once
#include <memory>

#include "engine/animation/animator.h"
#include "engine/animation/moved_object.h"
#include "engine/animation/pose.h"
#include "engine/animation/state_behaviour.h"
#include "engine/animation/state_machine.h"

class ModelView;

// Runs the state machine of one animator, and shows the poses that result.
class StateMachineRunner {
public:
    StateMachineRunner(Animator& animator, const StateMachine& machine, const Callback<>& show);
    ~StateMachineRunner() { end(); }
    void end();

    const StateMachine& machine() const { return _machine; }
    void set(NameHash parameter, float value);
    void play(int layer, NameHash state, float from);
    Animator::State state(int layer) const;

    bool isAsleep() const { return _isAsleep; }  // nothing happens until somebody changes a parameter or plays a state
    void reset();                                // begins anew with the next step
    void advance(double seconds);
    void show();  // poses the model and moves objects at once; `advance` may wait until the model is seen

private:
    // What a state plays: one clip or two neighbours of a blend.
    struct Mix {
        const StateMachine::Clip *first = nullptr, *second = nullptr;
        float share = 0;  // the share of the second clip, from 0 to 1
        float length() const;
    };
    struct Playing {
        const StateMachine::State* state = nullptr;
        Mix mix;
        double time = 0;
    };
    struct Layer {
        const StateMachine::Layer* source = nullptr;
        const StateMachine::State* state = nullptr;
        double time = 0, before = 0;  // how often the clip has played, now and a frame ago
        double step = 0;              // the frame of the clip that was last shown; see inSteps
        double exact = 0;             // the clip's exact time when that frame was shown, also in frames
        double quietUntil = 0;        // before that time, no event or transition is due unless a parameter changes
        float faded = 1, fadePerSecond = 0;
        // `fading` is the state that fades out. It plays on, but tells no events. When a new fade cuts another one
        // short, `fading` is empty, and the pose in `from` fades out without moving.
        Playing shown, fading;
        Pose pose, from, other;  // what is shown, what fades out, the second clip of a blend
    };
    struct Behaviour {
        const StateMachine::State* state;
        std::unique_ptr<StateBehaviour> object;
    };
    using Hook = void (StateBehaviour::*)(Animator&, int layer);

    Mix mixOf(const StateMachine::State& state) const;
    void makeBehaviours(const StateMachine::State& state);
    void enter(int layer, const StateMachine::State& state, float from, float fade);
    void call(int layer, Hook hook);
    void step(int layer, double seconds);
    void tellEvents(int layer, const StateMachine::Clip& clip, float weight);
    void tell(const ClipEvent& event, float weight);
    void change(size_t parameter, float value);
    const StateMachine::Transition* findDue(const Layer& layer) const;
    void takeTransition(int layer);
    double findQuiet(const Layer& layer) const;
    bool canSleep() const;
    bool movesObjects() const;
    bool goesOnMoving() const;
    bool isDue(const StateMachine::Transition& transition, const Layer& layer) const;
    static double inSteps(Layer& layer, const Mix& mix);
    void pose(Layer& layer) const;
    void pose(const Playing& playing, Pose& into, Pose& other) const;
    void pose(const StateMachine::Clip* clip, double turn, Pose& pose) const;

    bool _isAsleep = false;
    Animator& _animator;
    const StateMachine& _machine;
    std::vector<float> _values;      // the values of the parameters
    std::vector<NameHash> _unknown;  // parameters that code sets and the machine lacks; each is logged once
    std::vector<Layer> _layers;
    std::vector<Behaviour> _behaviours;
    std::vector<MovedObject> _objects;
    Ref<ModelView> _model;  // null if no clip moves joints
    Callback<> _show;
    Pose _sum;                      // the sum of all layers' poses
    bool _begun = false;            // the first states have been entered
    bool _moving = true;            // the pose changes with time
    bool _hasMovedObjects = false;  // whether an object was away from its resting place when last shown
    // Counts the states entered and the resets. So a step notices when the code that it calls has done one of these.
    int _entries = 0;
};
