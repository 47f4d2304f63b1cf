#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "minigames/revuvoduzu/track/RevUvoduzuLevelTileSettings.h"

class Animator;
class Collider;
class Label;
class ModelView;
class ParticleSystem;
class RevUvoduzuMinigameManager;
class RevUvoduzuPlayer;
class RevUvoduzuUnitRenderer;

// Something on the track, such as a gate, that acts once, when the crowd reaches its line across the road. If the crowd
// is fighting, the trigger waits for the end of the fight.
class RevUvoduzuTrackTrigger : public Component {
public:
    bool Triggered() const { return _triggered; }
    virtual void Setup(const RevUvoduzuLevelTileSettings&) {}  // called with the settings of the trigger's tile

protected:
    void Start() override;
    void LateUpdate() override;
    virtual void Meet(RevUvoduzuPlayer&) {}
    virtual float Line() const { return object().position().z; }

private:
    Task<> MeetWhenFree(Ref<RevUvoduzuPlayer> crowd);
    Ref<RevUvoduzuMinigameManager> _run;
    bool _triggered = false;
};

// A gate of up to two panes, each with a sum such as "x2" on it. The pane in front of the crowd's middle changes the
// size of the crowd by its sum. The divider between the panes may slide to and fro.
class RevUvoduzuGate : public RevUvoduzuTrackTrigger {
public:
    void Setup(const RevUvoduzuLevelTileSettings& entry) override;
    static std::string GetLabel(Operator op, int value);
    static bool IsGoodOperator(Operator op) { return op == Operator::Add || op == Operator::Multiply; }

protected:
    void LateUpdate() override;
    void Meet(RevUvoduzuPlayer& crowd) override;

    Ref<Label> leftGateLabel, rightGateLabel;
    Ref<ModelView> gateLeft, gateRight;  // 1 wide; each shares its parent with its label
    Ref<SceneObject> gatesContainer, leftBarTransform, middleBarTransform, rightBarTransform;
    Ref<ParticleSystem> _goodShards, _badShards;
    std::string goodColour, badColour;
    float _swingSeconds = 3;

private:
    void ShowOption(const RevUvoduzuGateOption& option, ModelView& pane, Label& label);
    void PlaceDivider(float ratio);
    RevUvoduzuGateParameters _parameters;
    float _ratio = 0.5f, _swing = 0;
};

// Takes units of the crowd that come too near.
class RevUvoduzuObstacle : public Component {
public:
    int Health = 1;  // units that it takes before it breaks
    bool Invincible = false;
    void TakeUnit();

protected:
    void Awake() override;

    Ref<Animator> _animator;        // only for obstacles that flinch when they are hit
    Ref<ParticleSystem> _breaking;  // lies outside the obstacle's object, which is switched off when it breaks

private:
    bool _hasSounded = false;
};
