#pragma once
#include "engine/scene/scene.h"

class Collider;
class JDBall;
class JDManager;

// Whatever on the board answers to coins that touch it: the gates, and the coins themselves. Nobody is told that a coin
// which was touching them is destroyed; their references to it are empty then.
class JDCollisionBase : public Component {
public:
    JDManager& Board() const;

protected:
    void Awake() override;
    virtual void OnEnterCollide(JDBall&) {}
    virtual void OnExitCollide(JDBall&) {}

    Ref<Collider> _contact;
};
