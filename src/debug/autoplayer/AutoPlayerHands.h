#pragma once
#include "core/application/FromLevel.h"
#include "debug/autoplayer/IAutoPlayerHands.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class AutoPlayerInputSystem;
class BattlePassClaims;
class CameraController;
class CoOpetitionRaceService;
class DerizurodoruService;
class FreeChestFactory;
class GameStateService;
class LevelGridState;
class ObstacleFactory;
class TollmarkUIPanelService;
class WorkerMergeResolutionHandler;

// The bot's hands in the running game. They call the level's services, and so need neither the camera nor a free
// screen. A worker is first seen to walk; what it walks to is looked at again when it has arrived.
class AutoPlayerHands : public Living, public IAutoPlayerHands {
public:
    bool IsBusy() const override { return _deed.running(); }
    bool CanHire() const override;
    bool CanOpen(const BoxInstance&) const override { return true; }  // also in its flight
    bool CanOpen(const GateInstance&) const override { return true; }

    void Hire() override;
    void Merge(WorkerInstanceBase& a, WorkerInstanceBase& b) override;
    void Place(WorkerInstanceBase& worker, GridVector cell, GridVector obstacle) override;
    void Activate(IncomeGeneratorInstance& building) override;
    void Throw(DareDiriInstance& bomb, const ObstacleInstance& target) override;
    void Collect(IncomeGeneratorInstance& building) override;
    void Upgrade(IncomeGeneratorInstance& building) override;
    void Automate(IncomeGeneratorInstance& building) override;
    void OpenGate(const GateInstance& gate) override;
    void OpenBox(const BoxInstance& box) override;
    void PickUp(LevelGenericModel& thing) override;
    void Ring(const MetaObstacleInstance& bell) override;
    void Upgrade(const CardInstance& card) override;
    void Upgrade(const MetaWumbleInstance& wumble) override;
    void PickBlossom(GridVector cell) override;
    void ClaimFreeChest() override;
    void ClaimRacePrize() override;
    void Claim(const BattlePassEntry& tier) override;
    void Follow(FTUETarget* target) override;

private:
    Task<> WalkAndMerge(Ref<WorkerInstanceBase> a, Ref<WorkerInstanceBase> b);
    Task<> WalkAndDig(Ref<WorkerInstanceBase> worker, GridVector cell, GridVector obstacle);
    Task<bool> Walk(Ref<WorkerInstanceBase> worker, GridVector to);  // false when it is gone, or the player has it
    Task<> WaitForPopup();
    Task<> Touch(Ref<FTUETarget> target);

    Task<> _deed;  // that takes time
    Inject<AutoPlayerInputSystem> _finger;
    FromLevel<BattlePassClaims> _pass;
    Inject<CameraController> _camera;
    FromLevel<CoOpetitionRaceService> _race;
    FromLevel<DerizurodoruService> _blossoms;
    FromLevel<FreeChestFactory> _freeChests;
    FromLevel<LevelGridState> _grid;
    FromLevel<ObstacleFactory> _obstacles;
    Inject<GameStateService> _gameState;
    Inject<TollmarkUIPanelService> _panelService;
    FromLevel<WorkerMergeResolutionHandler> _mergeHandler;
};
