#pragma once
#include "minigames/jubbledrop/JDCollisionBase.h"

class RigidBody;

// A coin on the drop board. Its timers count physics steps, so the coin behaves the same at any frame rate.
class JDBall : public JDCollisionBase {
public:
    // Copies of a coin inherit these properties, except that they use the next PrefabVariant.
    struct Traits {
        bool IsGiant = false;
        int PrefabVariant = 0;
        std::vector<const Component*> VisitedGates;  // the multiplier gates that the coin has passed
    };
    Traits Is;

    int Weight() const { return Is.IsGiant ? 3 : 1; }  // the coin's weight on a locked gate, and its points
    RigidBody& Body() const { return *_body; }
    // Returns the coins that touch this one. Some Refs may be empty.
    const std::vector<Ref<JDBall>>& GetCollisions() const { return _collidedBalls; }

    float Size() const { return object().localScale().x; }
    void Grow(float from, float to, float seconds);

    // Calls `action` after a delay, unless the coin has been destroyed by then. If the caller is a gate that can break,
    // `action` must hold a Ref to the gate, because the gate may be gone too.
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
