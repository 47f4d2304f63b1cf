#pragma once
#include "engine/base/task.h"
#include "engine/physics/layers.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuUnitRenderer.h"
#include "minigames/revuvoduzu/track/RevUvoduzuLevelTileSettings.h"

class ParticleSystem;
class RevUvoduzuMinigameManager;
class RevUvoduzuObstacle;

// The player's crowd. It runs along +z automatically and follows the finger sideways. The leader is drawn in place of
// unit 0. The player cannot steer during a fight or at the chest; see RevUvoduzuPlayerSequences.cpp.
class RevUvoduzuPlayer : public RevUvoduzuUnitRenderer {
public:
    void Setup(RevUvoduzuMinigameManager& manager);  // the crowd's current position becomes the centre of the lane
    RevUvoduzuMinigameManager& Manager() const { return *_manager; }
    float XUnitRange() const { return xUnitRange; }
    bool IsMovementPaused() const { return _state != State::Running; }
    bool IsFighting() const { return _state == State::Fighting; }

    void ApplyUnitOperator(Operator op, int value, bool isGate);
    void HitObstacle(RevUvoduzuObstacle& obstacle, const Collider& volume);
    void TriggerFight(RevUvoduzuUnitRenderer& group);
    void TriggerChestAnim(Vec3 chestCenter);

    static float LerpMinSpeed(float start, float end, float t, float minDistance);

protected:
    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    void FurthestUnitRemoved(int unit) override;
    void OnDeath() override;
    bool AdjustPosition(int unit, Vec3& place) const override;
    int CountToShow() override;

    Ref<SceneObject> vizeDozidTransform;  // the leader
    Ref<ParticleSystem> deathEffectSystem, evilWumbleDeathEffectSystem, gateEnterEffectSystem, chestHitEffectSystem,
        playerMovementSmokeSystem;
    LayerMask movementBlockerMask;
    float obstacleKillDistance = 0.5f;  // how far beyond its radius an obstacle kills units
    float crowdCountSpeed = 1, crowdCountMinSpeed = 5;
    float xMovementRange = 3, xUnitRange = 4;
    float moveSpeed = 8, fightMovementSpeed = 4, laneMoveSpeed = 5, laneMoveMultiplier = 1.5f;
    Curve speedChangeCurve = 1;
    float speedChangeDuration = 1;
    float movePfxFrequency = 0.4f;  // puffs of dust per second, for each unit
    float unitChestAnimDelay = 0.05f, unitChestAnimDuration = 1.25f, unitChestAnimHeight = 3;
    Curve unitChestAnimHeightCurve;
    float endDelay = 1, chestCameraFov = 45;

private:
    enum class State { Running, Fighting, Over };
    // The positions of the finger on the screen and of the crowd in its lane when steering began. -1 is the left edge,
    // and 1 is the right edge.
    struct Grip {
        float Finger, Lane;
    };
    struct Duel {
        int Member, Enemy;  // slots; Member is None if the enemy has no opponent
        Vec3 Meeting;
    };

    Vec3 PushedOutOfWalls(Vec3 place) const;
    Vec3 Steered(Vec3 place, float seconds);
    void RaiseSmoke(float seconds);
    bool HasLeader() const { return Formation().UnitIn(0) != CrowdFormation::None; }

    Task<> ChangeSpeed(Vec3 direction, float oldSpeed, float newSpeed);
    Task<> HandleFightPositions(std::vector<int> members, Ref<RevUvoduzuUnitRenderer> group);
    std::vector<Duel> PairOff(const std::vector<int>& members, RevUvoduzuUnitRenderer& group);
    bool StepDuel(const Duel& duel, RevUvoduzuUnitRenderer& group, Vec3 crowdStep, Vec3 direction);
    Task<> RunChestAnimAsync(Vec3 chestCenter);
    void LandInChest(int slot, int total);

    Ref<RevUvoduzuMinigameManager> _manager;
    State _state = State::Running;
    std::optional<Grip> _grip;
    float laneCenterX = 0, pfxTimer = 0, _displayedWumbleCount = 1;
};
