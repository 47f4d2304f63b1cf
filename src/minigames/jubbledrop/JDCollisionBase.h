#pragma once
#include "engine/scene/scene.h"

class Collider;
class JDBall;
class JDManager;

// Base class of everything on the board that reacts to coins touching it: the gates, and the coins themselves.
// OnExitCollide is not called when a coin is destroyed, but Refs to the coin become empty.
class JDCollisionBase : public Component {
public:
    JDManager& Board() const;

protected:
    void Awake() override;
    virtual void OnEnterCollide(JDBall&) {}
    virtual void OnExitCollide(JDBall&) {}

    Ref<Collider> _contact;
};
