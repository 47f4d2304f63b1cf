#pragma once
#include <memory>

#include "engine/animation/animator.h"
#include "engine/animation/moved_object.h"
#include "engine/animation/pose.h"
#include "engine/animation/state_behaviour.h"
#include "engine/animation/state_machine.h"

class ModelView;

// Runs the state machine of one animator and applies the resulting poses.
class StateMachineRunner {
public:
    StateMachineRunner(Animator& animator, const StateMachine& machine, const Callback<>& show);
    ~StateMachineRunner() { end(); }
    void end();

    const StateMachine& machine() const { return _machine; }
    void set(NameHash parameter, float value);
    void play(int layer, NameHash state, float from);
    Animator::State state(int layer) const;

    bool isAsleep() const { return _isAsleep; }  // whether it is idle until a parameter is set or a state is played
    void reset();                                // returns to the initial states and parameter values
    void advance(double seconds);
    void show();  // applies the current pose immediately; `advance` may defer this until the model's pose is needed

private:
    // What a state plays: nothing, one clip, or two neighbouring clips of a blend.
    struct Mix {
        const StateMachine::Clip *first = nullptr, *second = nullptr;
        float share = 0;  // the weight of the second clip, from 0 to 1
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
        double time = 0, before = 0;  // normalised time of the clip, now and at the previous step
        double step = 0;              // the clip's most recently shown frame; see inSteps
        double exact = 0;             // the clip's exact time when that frame was shown, also in frames
        double quietUntil = 0;        // no event or transition is due before this time unless a parameter changes
        int entries = 0;  // counts state entries and resets, so that a step notices when a callback causes one
        float faded = 1, fadePerSecond = 0;
        // `fading` is the state that is fading out. It keeps playing, but sends no events. If a new fade interrupts
        // another one, `fading` is empty, and the frozen pose in `from` fades out instead.
        Playing shown, fading;
        Pose pose, from, other;  // the shown pose, the one that fades out, and that of a blend's second clip
    };
    struct Behaviour {
        const StateMachine::State* state;
        std::unique_ptr<StateBehaviour> object;
    };
    using Hook = void (StateBehaviour::*)(Animator&, int layer);

    Mix mixOf(const StateMachine::State& state) const;
    void makeBehaviours(const StateMachine::State& state);
    void enter(int layer, const StateMachine::State& state, float from, float fade);
    void call(int index, Hook hook);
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
    std::vector<float> _values;      // the parameter values, parallel to StateMachine::parameters
    std::vector<NameHash> _unknown;  // parameters that were set but do not exist; each is logged once
    std::vector<Layer> _layers;
    std::vector<Behaviour> _behaviours;
    std::vector<MovedObject> _objects;
    Ref<ModelView> _model;  // only set if a clip moves joints
    Callback<> _show;
    Pose _sum;                      // the combined pose, if there are several layers
    bool _begun = false;            // whether the initial states have been entered
    bool _moving = true;            // whether the pose is still changing over time
    bool _hasMovedObjects = false;  // whether any object was away from its resting pose when last shown
};
