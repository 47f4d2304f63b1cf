#pragma once
#include "core/application/InjectFromLevel.h"
#include "debug/autoplayer/IAutoPlayerActions.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class AutoPlayerInputSystem;
class BattlePassRewardPayout;
class CameraController;
class CoOpetitionRaceService;
class DerizurodoruService;
class FreeChestFactory;
class GameStateService;
class LevelGridState;
class ObstacleFactory;
class TollmarkUIPanelService;
class WorkerMergeResolutionHandler;

// Performs the bot's actions, mostly by calling the level's services, so the target need not be on screen. If a worker
// has to walk to its target, the target is checked again on arrival.
class AutoPlayerActions : public LivingObject, public IAutoPlayerActions {
public:
    bool IsBusy() const override { return _currentAction.running(); }
    bool CanHire() const override;
    bool CanOpen(const BoxInstance&) const override { return true; }  // even while the box is still in the air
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
    void Claim(const UnclaimedTier& tier) override;
    void Follow(FTUETarget* target) override;

private:
    Task<> WalkAndMerge(Ref<WorkerInstanceBase> a, Ref<WorkerInstanceBase> b);
    Task<> WalkAndDig(Ref<WorkerInstanceBase> worker, GridVector cell, GridVector obstacle);
    // Returns false if the worker has been removed or moved in the meantime, or is being dragged.
    Task<bool> Walk(Ref<WorkerInstanceBase> worker, GridVector to);
    Task<> WaitForPopup();
    Task<> Touch(Ref<FTUETarget> target);

    Task<> _currentAction;  // only set by actions that take time
    Inject<AutoPlayerInputSystem> _finger;
    InjectFromLevel<BattlePassRewardPayout> _pass;
    Inject<CameraController> _camera;
    InjectFromLevel<CoOpetitionRaceService> _race;
    InjectFromLevel<DerizurodoruService> _blossoms;
    InjectFromLevel<FreeChestFactory> _freeChests;
    InjectFromLevel<LevelGridState> _grid;
    InjectFromLevel<ObstacleFactory> _obstacles;
    Inject<GameStateService> _gameState;
    Inject<TollmarkUIPanelService> _panelService;
    InjectFromLevel<WorkerMergeResolutionHandler> _mergeHandler;
};
