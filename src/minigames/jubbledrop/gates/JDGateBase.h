#pragma once
#include "minigames/jubbledrop/JDCollisionBase.h"
#include "minigames/jubbledrop/gates/JDGateData.h"

class Animator;
class ModelView;
class ParticleSystem;
class UILocLabelTextMesh;

// Base class of all gates and walls on the board. Handles their size, posts, cover, back-and-forth movement and
// effects. The derived classes in JDGates.cpp define what happens to a coin.
class JDGateBase : public JDCollisionBase {
public:
    void SetGateData(const JDGateBaseData& data);  // sets the gate's position and size, and starts its movement
    void Init();                                   // adds the cover of a mystery gate, and calls OnCreated
    Event<> OnGateDestroyed;

protected:
    virtual void OnCreated() {}
    template <class Data>
    const Data& GateData() const {
        return dynamic_cast<const Data&>(*_data);
    }
    void SpawnPFX(const JDBall& ball);  // plays the gate's effects for this coin
    void Break();

    // The prefab is built at the smallest size; SetGateData resizes it.
    Ref<ModelView> _model;                     // its model needs a variable `size`
    std::vector<Ref<SceneObject>> _stretched;  // the parts that are scaled along x to fit the size
    Ref<SceneObject> _leftSide, _rightSide;
    // Hidden while the gate is covered. If this object contains the gate's collider, the covered gate has no effect.
    Ref<SceneObject> _visualElements;
    Ref<UILocLabelTextMesh> _text;
    Ref<Animator> _animator;  // needs a trigger `Hit`
    Ref<ParticleSystem> interactPFX, gateDestroyedPfx;

private:
    int Steps() const { return int(_data->GateSize) + 1; }
    void MoveOn();
    void TakePlace();

    const JDGateBaseData* _data = nullptr;
    // The gate's movement: 0 at its Position, 1 at the other end, and from 1 to 2 on the way back.
    float _travelled = 0;
};
