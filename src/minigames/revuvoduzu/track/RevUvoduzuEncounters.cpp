#include "minigames/revuvoduzu/track/RevUvoduzuEncounters.h"

#include <algorithm>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/canvas/label.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/collider.h"
#include "engine/scene/template.h"
#include "engine/world/model_view.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"

CONTENT(RevUvoduzuEncounter)
CONTENT(RevUvoduzuGate, BASE(RevUvoduzuEncounter), leftGateLabel, rightGateLabel, gateLeft, gateRight, gatesContainer,
        leftBarTransform, middleBarTransform, rightBarTransform, _goodShards, _badShards, goodColour, badColour)
CONTENT(RevUvoduzuObstacle, Health, Invincible, _animator, _breaking)

void RevUvoduzuEncounter::Start() { _run = object().getAbove<RevUvoduzuMinigameManager>(); }

void RevUvoduzuEncounter::LateUpdate() {
    if (_triggered || !_run || !_run->GameStarted()) return;
    RevUvoduzuPlayer& crowd = _run->Player();
    if (crowd.Volume().high.z < Line()) return;
    _triggered = true;
    run(MeetWhenFree(&crowd));
}

Task<> RevUvoduzuEncounter::MeetWhenFree(Ref<RevUvoduzuPlayer> crowd) {
    while (crowd && crowd->IsFighting()) co_await nextFrame();
    if (crowd && !crowd->IsMovementPaused()) Meet(*crowd);
}

std::string RevUvoduzuGate::GetLabel(Operator op, int value) {
    switch (op) {
        case Operator::Add: return format("+{}", value);
        case Operator::Multiply: return format("x{}", value);
        case Operator::Subtract: return format("-{}", value);
        case Operator::Divide: return format("÷{}", value);
    }
    throw Error("op is out of range: {}", int(op));
}

void RevUvoduzuGate::Setup(const RevUvoduzuLevelTileSettings& entry) {
    const auto& gate = dynamic_cast<const RevUvoduzuLevelTileSettings_Gate&>(entry);
    _parameters = gate.DebugParameters;
    const float left = leftBarTransform->localPosition().x, right = rightBarTransform->localPosition().x;
    Vec3 divider = middleBarTransform->localPosition();
    divider.x = lerp(left, right, clamp(gate.GateRatio, 0.f, 1.f));
    middleBarTransform->setLocalPosition(divider);
    ShowOption(_parameters.Left(), *gateLeft, *leftGateLabel, left, divider.x);
    ShowOption(_parameters.Right(), *gateRight, *rightGateLabel, divider.x, right);
}

void RevUvoduzuGate::ShowOption(const RevUvoduzuGateOption& option, ModelView& pane, Label& label, float from,
                                float to) {
    label.setText(GetLabel(option.Op, option.Value));
    pane.setVar("glass", IsGoodOperator(option.Op) ? goodColour : badColour);
    pane.object().setLocalScale({to - from, 1, 1});
    SceneObject& side = *pane.object().parent();
    side.setLocalPosition({(from + to) / 2, 0, 0});
    side.setActive(!option.IsRemoved);
}

void RevUvoduzuGate::Meet(RevUvoduzuPlayer& crowd) {
    const bool isLeft = crowd.object().position().x < middleBarTransform->position().x;
    const RevUvoduzuGateOption option = isLeft ? _parameters.Left() : _parameters.Right();
    crowd.Manager().AddGateToSummary(option.IsRemoved ? "0" : GetLabel(option.Op, option.Value));
    if (option.IsRemoved) return;
    (IsGoodOperator(option.Op) ? _goodShards : _badShards)
        ->burstAt((isLeft ? gateLeft : gateRight)->object().position());
    gatesContainer->setActive(false);
    crowd.ApplyUnitOperator(option.Op, option.Value, true);
}

// Enemies who stand across the whole road until the crowd comes.
class RevUvoduzuEnemyGroup : public RevUvoduzuEncounter {
public:
    void Setup(const RevUvoduzuLevelTileSettings& entry) override {
        _enemies->AddNewUnits(dynamic_cast<const RevUvoduzuLevelTileSettings_JubbleGroup&>(entry).JubbleCount, false);
    }

protected:
    void Meet(RevUvoduzuPlayer& crowd) override { crowd.TriggerFight(*_enemies); }
    float Line() const override { return std::min(object().position().z - leastDistance, _enemies->Volume().low.z); }

    static constexpr float leastDistance = 3;  // also of a few
    Ref<RevUvoduzuUnitRenderer> _enemies;
};
CONTENT(RevUvoduzuEnemyGroup, BASE(RevUvoduzuEncounter), _enemies)

// Where the crowd stops to jump into the chest.
class RevUvoduzuEndGate : public RevUvoduzuEncounter {
protected:
    void Meet(RevUvoduzuPlayer& crowd) override { crowd.TriggerChestAnim(ChestCenterPosition->position()); }
    Ref<SceneObject> ChestCenterPosition;
};
CONTENT(RevUvoduzuEndGate, BASE(RevUvoduzuEncounter), ChestCenterPosition)

void RevUvoduzuObstacle::Awake() {
    const Collider* volume = object().get<Collider>();
    if (!volume || volume->shape() != ColliderShape::Sphere) logError("The obstacle {} is no sphere", object().path());
}

void RevUvoduzuObstacle::TakeUnit() {
    if (!std::exchange(_hasSounded, true)) publish(MCObstacleCollisionSFXEvent());
    if (_animator) _animator->setTrigger("Hit");
    if (Invincible || --Health > 0) return;
    if (_breaking) _breaking->burstAt(object().position());
    object().setActive(false);
}
