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

// Base class of things on the track, such as gates, that trigger once when the front of the crowd reaches their line
// across the road. If the crowd is fighting, they wait until the fight is over.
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

// A gate with up to two panes, each labelled with an operation such as "x2". The pane in front of the crowd's centre
// applies its operation to the size of the crowd. The divider between the panes may slide back and forth.
class RevUvoduzuGate : public RevUvoduzuTrackTrigger {
public:
    void Setup(const RevUvoduzuLevelTileSettings& entry) override;
    static std::string GetLabel(Operator op, int value);
    static bool IsGoodOperator(Operator op) { return op == Operator::Add || op == Operator::Multiply; }

protected:
    void LateUpdate() override;
    void Meet(RevUvoduzuPlayer& crowd) override;

    Ref<Label> leftGateLabel, rightGateLabel;
    Ref<ModelView> gateLeft, gateRight;  // one unit wide; the parent of each also contains its label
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

// Kills units of the crowd that come too close.
class RevUvoduzuObstacle : public Component {
public:
    int Health = 1;  // how many units it kills before it breaks
    bool Invincible = false;
    void TakeUnit();

protected:
    void Awake() override;

    Ref<Animator> _animator;        // optional; gets the trigger `Hit` for each unit killed
    Ref<ParticleSystem> _breaking;  // must not be a child of the obstacle, which is deactivated when it breaks

private:
    bool _hasSounded = false;
};
