#include "minigames/revuvoduzu/track/RevUvoduzuTrackTriggers.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "core/text/NumberText.h"
#include "engine/animation/animator.h"
#include "engine/animation/motions.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/canvas/label.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/collider.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"

CONTENT(RevUvoduzuTrackTrigger)
CONTENT(RevUvoduzuGate, BASE(RevUvoduzuTrackTrigger), leftGateLabel, rightGateLabel, gateLeft, gateRight,
        gatesContainer, leftBarTransform, middleBarTransform, rightBarTransform, _goodShards, _badShards, goodColour,
        badColour, _swingSeconds)
CONTENT(RevUvoduzuObstacle, Health, Invincible, _animator, _breaking)

void RevUvoduzuTrackTrigger::Start() { _run = object().getAbove<RevUvoduzuMinigameManager>(); }

void RevUvoduzuTrackTrigger::LateUpdate() {
    if (_triggered || !_run || !_run->GameStarted()) return;
    RevUvoduzuPlayer& crowd = _run->Player();
    if (crowd.Volume().high.z < Line()) return;
    _triggered = true;
    run(MeetWhenFree(&crowd));
}

Task<> RevUvoduzuTrackTrigger::MeetWhenFree(Ref<RevUvoduzuPlayer> crowd) {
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
    _ratio = gate.GateRatio;
    _swing = gate.GateSwing;
    ShowOption(_parameters.Left(), *gateLeft, *leftGateLabel);
    ShowOption(_parameters.Right(), *gateRight, *rightGateLabel);
    PlaceDivider(_ratio);
}

void RevUvoduzuGate::LateUpdate() {
    if (_swing != 0 && !Triggered()) {
        const float turns = float(std::fmod(Game::current().time() / _swingSeconds, 1.));
        PlaceDivider(_ratio + _swing * std::sin(turns * 2 * std::numbers::pi_v<float>));
    }
    RevUvoduzuTrackTrigger::LateUpdate();
}

void RevUvoduzuGate::PlaceDivider(float ratio) {
    const float left = leftBarTransform->localPosition().x, right = rightBarTransform->localPosition().x;
    Vec3 divider = middleBarTransform->localPosition();
    divider.x = lerp(left, right, clamp(ratio, 0.f, 1.f));
    middleBarTransform->setLocalPosition(divider);
    const auto stretch = [](ModelView& pane, float from, float to) {
        pane.object().setLocalScale({to - from, 1, 1});
        pane.object().parent()->setLocalPosition({(from + to) / 2, 0, 0});
    };
    stretch(*gateLeft, left, divider.x);
    stretch(*gateRight, divider.x, right);
}

void RevUvoduzuGate::ShowOption(const RevUvoduzuGateOption& option, ModelView& pane, Label& label) {
    label.setText(GetLabel(option.Op, option.Value));
    pane.setVar("glass", IsGoodOperator(option.Op) ? goodColour : badColour);
    pane.object().parent()->setActive(!option.IsRemoved);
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

// A group of enemies that blocks the road and fights the crowd.
class RevUvoduzuEnemyGroup : public RevUvoduzuTrackTrigger {
public:
    void Setup(const RevUvoduzuLevelTileSettings& entry) override {
        _enemies->AddNewUnits(dynamic_cast<const RevUvoduzuLevelTileSettings_JubbleGroup&>(entry).JubbleCount, false);
    }

protected:
    void Meet(RevUvoduzuPlayer& crowd) override { crowd.TriggerFight(*_enemies); }
    float Line() const override { return std::min(object().position().z - leastDistance, _enemies->Volume().low.z); }

    static constexpr float leastDistance = 3;  // minimum distance from the group's centre at which the fight starts
    Ref<RevUvoduzuUnitRenderer> _enemies;
};
CONTENT(RevUvoduzuEnemyGroup, BASE(RevUvoduzuTrackTrigger), _enemies)

// The line where the crowd stops to jump into the chest.
class RevUvoduzuEndGate : public RevUvoduzuTrackTrigger {
protected:
    void Meet(RevUvoduzuPlayer& crowd) override { crowd.TriggerChestAnim(ChestCenterPosition->position()); }
    Ref<SceneObject> ChestCenterPosition;
};
CONTENT(RevUvoduzuEndGate, BASE(RevUvoduzuTrackTrigger), ChestCenterPosition)

// A sign for one of the track's prizes. It shows how many units must land in the chest to win the prize, and marks the
// prize once it is won.
class RevUvoduzuPrizeSign : public Component {
protected:
    void Start() override {
        auto* run = object().getAbove<RevUvoduzuMinigameManager>();
        const size_t place = size_t(_place);
        if (!run || place >= run->Track().RewardProfile->Rewards.size()) return object().setActive(false);
        const JDReward& reward = run->Track().RewardProfile->Rewards[place];
        const MiniGamePrize prize = run->PrizeOf(*reward.Reward);
        _cards->setActive(prize.Cards > 0);
        _elixir->setActive(prize.Cards == 0);
        _amount->setText(ToAbbreviatedString(prize.Cards ? prize.Cards : prize.Elixir));
        _needed->setText(format("{}", reward.PointsNeeded));
        on(run->OnLanded, [this, needed = reward.PointsNeeded](int landed) {
            if (landed != needed) return;
            _won->setActive(true);
            punchScale(*this, *_won, {.by = {0.5f, 0.5f, 0}, .seconds = 0.3});
        });
    }

    int _place = 0;  // the prize's index in the track's list of prizes
    Ref<Label> _needed, _amount;
    Ref<SceneObject> _elixir, _cards, _won;
};
CONTENT(RevUvoduzuPrizeSign, _place, _needed, _amount, _elixir, _cards, _won)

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
