#pragma once
#include "minigames/jubbledrop/JDCollisionBase.h"
#include "minigames/jubbledrop/gates/JDGateData.h"

class Animator;
class ModelView;
class ParticleSystem;
class UILocLabelTextMesh;

// The base of all gates and walls of the board. It gives them a size, posts, a cover, a way to and fro, and effects.
// The derived classes in JDGates.cpp say what happens to a coin.
class JDGateBase : public JDCollisionBase {
public:
    void SetGateData(const JDGateBaseData& data);  // places, stretches and moves the gate
    void Init();                                   // adds the gate's cover, and what is special to its kind
    Event<> OnGateDestroyed;

protected:
    virtual void OnCreated() {}
    template <class Data>
    const Data& GateData() const {
        return dynamic_cast<const Data&>(*_data);
    }
    void SpawnPFX(const JDBall& ball);  // shows that the gate has acted on this coin
    void Break();

    // The prefab has the smallest size; SetGateData adapts it.
    Ref<ModelView> _model;                     // has a variable `size`
    std::vector<Ref<SceneObject>> _stretched;  // the parts that are stretched along their x
    Ref<SceneObject> _leftSide, _rightSide;
    Ref<SceneObject> _visualElements;  // what a cover hides; if the contact is in it, a covered gate does not act
    Ref<UILocLabelTextMesh> _text;
    Ref<Animator> _animator;  // has a trigger Hit
    Ref<ParticleSystem> interactPFX, gateDestroyedPfx;

private:
    int Steps() const { return int(_data->GateSize) + 1; }
    void MoveOn();
    void TakePlace();

    const JDGateBaseData* _data = nullptr;
    // Where the gate is on its way: 0 at its position, 1 at the other end, and up to 2 on the way back.
    float _travelled = 0;
};
