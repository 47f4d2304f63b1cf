#pragma once
#include "engine/scene/scene.h"

class Collider;
class JDBall;
class JDManager;

// The base of everything on the board that answers to coins that touch it: the gates, and the coins themselves. When a
// coin is destroyed, OnExitCollide is not called, but references to the coin become empty.
class JDCollisionBase : public Component {
public:
    JDManager& Board() const;

protected:
    void Awake() override;
    virtual void OnEnterCollide(JDBall&) {}
    virtual void OnExitCollide(JDBall&) {}

    Ref<Collider> _contact;
};
