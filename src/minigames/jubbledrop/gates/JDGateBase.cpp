#include "minigames/jubbledrop/gates/JDGateBase.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/collider.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "minigames/jubbledrop/JDManager.h"

CONTENT(JDGateBase, BASE(JDCollisionBase), _model, _stretched, _leftSide, _rightSide, _visualElements, _text, _animator,
        interactPFX, gateDestroyedPfx)

void JDGateBase::SetGateData(const JDGateBaseData& data) {
    _data = &data;
    if (_model) _model->setVar("size", format("drop_size{}", Steps()));
    for (const Ref<SceneObject>& part : _stretched) part->setLocalScale({float(Steps()), 1, 1});
    const auto showSide = [this](const Ref<SceneObject>& side, bool isShown) {
        if (!side) return;
        side->setLocalPosition(side->localPosition() * Vec3{float(Steps()), 1, 1});
        side->setActive(isShown);
    };
    showSide(_leftSide, data.ShowLeftSide);
    showSide(_rightSide, data.ShowRightSide);

    if (data.IsMovableGate && data.MoveEndPosition != Vec2()) {
        _travelled = clamp(data.MovableStartingValue, 0.f, 1.f);
        on(beforePhysicsStep(), &JDGateBase::MoveOn);
    }
    TakePlace();
}

// The cover is spawned with the data of its gate, so both move together.
void JDGateBase::Init() {
    const bool isCovered = _data->IsMysteryGate && _visualElements;
    if (JDGateBase* cover = isCovered ? Board().SpawnGate(JDLevelTypes::MysteryGate, *_data) : nullptr) {
        _visualElements->setActive(false);
        on(cover->OnGateDestroyed, [this] { _visualElements->setActive(true); });
    }
    OnCreated();
}

void JDGateBase::MoveOn() {
    _travelled = std::fmod(_travelled + _data->MovableSpeed * physicsStepSeconds / length(_data->MoveEndPosition), 2.f);
    TakePlace();
}

void JDGateBase::TakePlace() {
    const Vec2 way = _data->MoveEndPosition * (1 - std::abs(1 - _travelled));
    object().setPosition(_data->Position + Vec3{way.x, way.y, 0});
}

void JDGateBase::SpawnPFX(const JDBall& ball) {
    if (interactPFX) interactPFX->burstAt(ball.object().position());
    if (_animator) _animator->setTrigger("Hit");
}

void JDGateBase::Break() {
    if (gateDestroyedPfx) {
        gateDestroyedPfx->object().setParent(object().parent());
        for (int x = 1 - Steps(); x < Steps(); x += 2)
            gateDestroyedPfx->burstAt(object().position() + Vec3{float(x), 0, 0});
    }
    OnGateDestroyed();
    object().destroy();
}
