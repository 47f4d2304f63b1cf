#pragma once
#include <memory>

#include "engine/animation/animator.h"
#include "engine/animation/moved_object.h"
#include "engine/animation/pose.h"
#include "engine/animation/state_behaviour.h"
#include "engine/animation/state_machine.h"

class ModelView;

// Where one animator stands in its state machine, and what that looks like.
class StatePlayer {
public:
    StatePlayer(Animator& animator, const StateMachine& machine, const Callback<>& show);
    ~StatePlayer() { end(); }
    void end();

    const StateMachine& machine() const { return _machine; }
    void set(NameHash parameter, float value);
    void play(int layer, NameHash state, float from);
    Animator::State state(int layer) const;

    bool isAsleep() const { return _isAsleep; }  // until somebody changes a parameter or plays a state
    void reset();                                // all over again, from the next step
    void advance(double seconds);
    void show();  // now; a step leaves the model for when somebody sees it

private:
    // What a state plays: one clip or two neighbours of a blend.
    struct Mix {
        const StateMachine::Clip *first = nullptr, *second = nullptr;
        float share = 0;  // of the second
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
        double time = 0, before = 0;  // turns of the clip, now and a frame ago
        double step = 0;              // the frame of the clip that was last shown; see inSteps
        double exact = 0;             // where the clip was then, also in frames
        double quietUntil = 0;        // nothing happens by itself before that time
        float faded = 1, fadePerSecond = 0;
        Playing shown, fading;   // what fades out plays on, without its events; a fade that is cut short stands still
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
    std::vector<float> _values;      // of the parameters
    std::vector<NameHash> _unknown;  // parameters that code sets and the machine lacks; each is logged once
    std::vector<Layer> _layers;
    std::vector<Behaviour> _behaviours;
    std::vector<MovedObject> _objects;
    Ref<ModelView> _model;  // none where no clip moves joints
    Callback<> _show;
    Pose _sum;                      // of all layers
    bool _begun = false;            // the first states have been entered
    bool _moving = true;            // what is seen changes with time
    bool _hasMovedObjects = false;  // away from where they rest, when it was last shown
    // Grows when a state is entered or all begins anew, so that a step notices what those it calls have done.
    int _entries = 0;
};
