#pragma once
#include "minigames/jubbledrop/JDCollisionBase.h"
#include "minigames/jubbledrop/gates/JDGateData.h"

class Animator;
class ModelView;
class ParticleSystem;
class UILocLabelTextMesh;

// What all gates and walls of the board share: a size, posts, a cover, a way to and fro, and effects. The kinds, which
// say what happens to a coin, stand in JDGates.cpp.
class JDGateBase : public JDCollisionBase {
public:
    void SetGateData(const JDGateBaseData& data);  // places, stretches and moves it
    void Init();                                   // covers it and sets its kind up
    Event<> OnGateDestroyed;

protected:
    virtual void OnCreated() {}
    template <class Data>
    const Data& GateData() const {
        return dynamic_cast<const Data&>(*_data);
    }
    void SpawnPFX(const JDBall& ball);  // it has acted on this coin
    void Break();

    // Its template is that of the smallest size.
    Ref<ModelView> _model;                     // has a variable `size`
    std::vector<Ref<SceneObject>> _stretched;  // along their x
    Ref<SceneObject> _leftSide, _rightSide;
    Ref<SceneObject> _visualElements;  // what a cover hides; with the contact in it, it acts only once it is seen
    Ref<UILocLabelTextMesh> _text;
    Ref<Animator> _animator;  // has a trigger Hit
    Ref<ParticleSystem> interactPFX, gateDestroyedPfx;

private:
    int Steps() const { return int(_data->GateSize) + 1; }
    void MoveOn();
    void TakePlace();

    const JDGateBaseData* _data = nullptr;
    float _travelled = 0;  // there and back count 1 each
};
