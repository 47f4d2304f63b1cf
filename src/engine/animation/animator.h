#pragma once
#include <memory>

#include "engine/base/name_hash.h"
#include "engine/scene/scene.h"

class StateMachineRunner;
struct StateMachine;

// Plays a state machine in the Animate phase; state_machine.h describes the file format. The clips animate scene
// objects, and the joints of the model on this object or below it. Deactivating the object resets the state machine.
class Animator : public Component {
public:
    Animator();
    ~Animator() override;
    void end() override;

    const StateMachine* states() const;
    void setStates(const Asset<StateMachine>& states);
    float speed = 1;

    // These functions set a parameter of the state machine. A value set while there is no state machine is kept for the
    // next one.

    void setBool(NameHash parameter, bool value) { set(parameter, value); }
    void setInt(NameHash parameter, int value) { set(parameter, float(value)); }
    void setFloat(NameHash parameter, float value) { set(parameter, value); }
    void setTrigger(NameHash parameter) { set(parameter, 1); }  // stays set until a transition consumes it

    void play(NameHash state, float from = 0, int layer = 0);  // `from` is normalised time: 0.5 is the clip's middle

    struct State {
        NameHash name;
        float length = 0;  // the length of the state's clip, in seconds
        double time = 0;   // normalised time: 2.3 is 30 % into the third loop
        bool loops = false;
    };
    State state(int layer = 0) const;

    Event<> onClipEnded;  // called whenever a clip ends or loops

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    Asset<StateMachine> _states;

private:
    void set(NameHash parameter, float value);
    template <class Use>
    void use(Use use);
    void animate();
    void wake();
    void show();

    std::unique_ptr<StateMachineRunner> _runner;  // null without a state machine
    int _uses = 0;                                // the number of `use` calls in progress, which may be nested
    bool _isReplaced = false;  // setStates was called while `_uses` > 0; the new machine starts after those calls
    bool _isAsleep = false;    // animate() is not called because nothing would change
    struct Value {
        NameHash parameter;
        float value;
    };
    std::vector<Value> _early;  // parameters that were set before there was a runner
};
