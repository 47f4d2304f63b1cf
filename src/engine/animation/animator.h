#pragma once
#include <memory>

#include "engine/base/name_hash.h"
#include "engine/scene/scene.h"

class StateMachineRunner;
struct StateMachine;

// Runs a state machine in the Animate phase; state_machine.h describes its file. The clips move scene objects, and the
// joints of the model on this object or below. The state machine begins anew when the object is switched on.
class Animator : public Component {
public:
    Animator();
    ~Animator() override;
    void end() override;

    const StateMachine* states() const;
    void setStates(const Asset<StateMachine>& states);
    float speed = 1;

    // These set a parameter of the state machine or, while there is none, of the next one.
    void setBool(NameHash parameter, bool value) { set(parameter, value); }
    void setInt(NameHash parameter, int value) { set(parameter, float(value)); }
    void setFloat(NameHash parameter, float value) { set(parameter, value); }
    void setTrigger(NameHash parameter) { set(parameter, 1); }  // stays set until a transition has used it

    void play(NameHash state, float from = 0, int layer = 0);  // `from` is a share of the clip: 0.5 is its middle

    struct State {
        NameHash name;
        float length = 0;  // the length of the state's clip, in seconds
        double time = 0;   // how often the clip has played: 2.3 is in its third turn
        bool loops = false;
    };
    State state(int layer = 0) const;

    Event<> onClipEnded;  // called each time that a clip has played through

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
    int _uses = 0;                                // its calls that are under way; they may call the animator again
    bool _isReplaced = false;  // setStates was called while `_uses` > 0; the new machine begins after these calls
    bool _isAsleep = false;    // animate() is not called, as nothing would change
    struct Value {
        NameHash parameter;
        float value;
    };
    std::vector<Value> _early;  // parameters that were set before there was a runner
};
