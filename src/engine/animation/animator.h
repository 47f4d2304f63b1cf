#pragma once
#include <memory>

#include "engine/base/name_hash.h"
#include "engine/scene/scene.h"

class StatePlayer;
struct StateMachine;

// Runs a state machine in each frame's Animate phase; state_machine.h says how its file looks. The clips move the
// joints of the model on this object or below, and scene objects. It begins anew when its object is switched on.
class Animator : public Component {
public:
    Animator();
    ~Animator() override;
    void end() override;

    const StateMachine* states() const;
    void setStates(const Asset<StateMachine>& states);
    float speed = 1;

    // Parameters. What is set before there is a state machine is kept for it.
    void setBool(NameHash parameter, bool value) { set(parameter, value); }
    void setInt(NameHash parameter, int value) { set(parameter, float(value)); }
    void setFloat(NameHash parameter, float value) { set(parameter, value); }
    void setTrigger(NameHash parameter) { set(parameter, 1); }  // until a transition has used it

    void play(NameHash state, float from = 0, int layer = 0);  // from a share of its clip

    struct State {
        NameHash name;
        float length = 0;  // of its clip, in seconds
        double time = 0;   // how often the clip has played: 2.3 is in its third turn
        bool loops = false;
    };
    State state(int layer = 0) const;

    Event<> onClipEnded;  // each time that a clip has played through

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

    std::unique_ptr<StatePlayer> _player;  // null without a state machine
    int _uses = 0;                         // calls of the player that are under way; they may call the animator again
    bool _isReplaced = false;              // one of them has set another state machine, which begins when all are over
    bool _isAsleep = false;                // it hears of no frames, as nothing would come of them
    struct Value {
        NameHash parameter;
        float value;
    };
    std::vector<Value> _early;  // set before there is a player
};
