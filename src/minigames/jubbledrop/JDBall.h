#pragma once
#include "minigames/jubbledrop/JDCollisionBase.h"

class RigidBody;

// A coin on the board. Its timers count steps of the physics, so that long frames do not change the game.
class JDBall : public JDCollisionBase {
public:
    // A copy of the coin takes over these properties, but gets the next PrefabVariant.
    struct Traits {
        bool IsGiant = false;
        int PrefabVariant = 0;
        std::vector<const Component*> VisitedGates;  // the multiplier gates that the coin has passed
    };
    Traits Is;

    int Weight() const { return Is.IsGiant ? 3 : 1; }  // the coin's weight on a locked gate, and its points
    RigidBody& Body() const { return *_body; }
    const std::vector<Ref<JDBall>>& GetCollisions() const { return _collidedBalls; }  // some references may be empty

    float Size() const { return object().localScale().x; }
    void Grow(float from, float to, float seconds);

    // Calls `action` some seconds later, unless the coin is gone by then. A gate that can break may be gone, too, so
    // its `action` needs a Ref to the gate.
    template <class F>
    void After(float seconds, F action) {
        _pending.push_back({seconds, callback(action)});
    }

    void Step();

protected:
    void OnEnterCollide(JDBall& other) override;
    void OnExitCollide(JDBall& other) override;

    Ref<RigidBody> _body;

private:
    struct Pending {
        float seconds;
        Callback<JDBall&> action;
    };
    void NudgeIfStill();

    std::vector<Ref<JDBall>> _collidedBalls;
    std::vector<Pending> _pending;
    float _fullSize = 0, _growingSeconds = 0;
    Vec3 _lastKnownPosition;
    float _inactiveTimer = 0;
};
