#pragma once
#include "minigames/jubbledrop/JDBall.h"
#include "minigames/jubbledrop/JubbleDropSettings.h"
#include "minigames/rewarded/StandardRewardedMiniGameManager.h"

class JDBackground;
class JDGateBase;

// Runs a game on the drop board: builds the board, moves the cart to the finger, drops the coins and counts those that
// score. Coins and gates are spawned below its object.
class JDManager : public StandardRewardedMiniGameManager {
public:
    MiniGameTypes MiniGameType() const override { return MiniGameTypes::JubbleDrop; }
    void SetGameSettings(const MiniGameSourceData& source) override;
    Task<> LoadMiniGame() override;
    void StartGame() override;
    void TriggerEndGame() override;

    int BallsRemaining = 0;                                              // coins left in the cart
    const std::vector<Ref<JDBall>>& AllBalls() const { return _balls; }  // coins on the board; some Refs may be empty
    JDBackground& Background() const { return *_jdBackground; }

    JDBall& SpawnBall(Vec3 spawnPosition, JDBall::Traits traits, float startingSize);
    void AddPoints(const JDBall& ball);
    void DestroyBall(JDBall& ball);
    Event<int> OnPointsIncreased;  // raised with the new total

    JDGateBase* SpawnGate(JDLevelTypes type, const JDGateBaseData& data);  // null if the gate has no prefab

protected:
    void Awake() override;
    void Update() override;
    void Dispose() override;
    Json CreateMiniGameSummary() const override;

    Ref<SceneObject> backgroundParent, gateParent, ballParent;

private:
    void StepBalls();
    void FollowFinger(float seconds);
    void RollCart(float seconds);
    void DropBall();
    void CheckGameEnded(float seconds);
    void CheckShowSoftReminder();
    void ShowHand(bool show);

    const JubbleDropSettings* _board = nullptr;
    Ref<JDBackground> _jdBackground;
    std::vector<Ref<JDBall>> _balls;
    int _startingBalls = 0;
    bool _startGame = false, _ftueHandActive = false;
    float _cartX = 0, _targetX = 0;  // the cart's current and target positions
    float _lastCheckedDistance = 0;
    float _dropBallInterval = 0, _endGameFailSafeTimer = 0;
    double _lastInteractionUsed = 0;
};
