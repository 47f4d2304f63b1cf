#include "debug/autoplayer/AutoPlayerActions.h"

#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "debug/autoplayer/AutoPlayerInputSystem.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "engine/base/log.h"
#include "engine/world/world_view.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "hud/HUD.h"
#include "level/api/ActivationViews.h"
#include "level/api/BoxMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/gates/GateInstance.h"
#include "level/gates/GateModel.h"
#include "level/grid/LevelGridState.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelGenericModel.h"
#include "level/workers/WorkerInstanceBase.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/refills/FreeChestFactory.h"
#include "tutorial/targets/FTUETarget.h"
#include "ui/TollmarkUIPanelService.h"

bool AutoPlayerActions::CanHire() const { return InputService::CanTap(); }

void AutoPlayerActions::Hire() {
    if (HUD* hud = _panelService->GetPanel<HUD>()) return hud->Btn_TrySpawnWorker();
    logError("AutoPlayerNode_PurchaseWorker _hudRef is null. Cannot simulate Purchase.");
}

void AutoPlayerActions::Merge(WorkerInstanceBase& a, WorkerInstanceBase& b) { _currentAction = WalkAndMerge(&a, &b); }

void AutoPlayerActions::Place(WorkerInstanceBase& worker, GridVector cell, GridVector obstacle) {
    _currentAction = WalkAndDig(&worker, cell, obstacle);
}

Task<> AutoPlayerActions::WalkAndMerge(Ref<WorkerInstanceBase> a, Ref<WorkerInstanceBase> b) {
    if (!co_await Walk(a, b->Pos())) co_return;
    if (b && _mergeHandler->TryMergeWorkers(a->Id(), a->WorkerType(), b->Id(), b->WorkerType())) co_return;
    a->SetModelPosition(a->Pos());
}

Task<> AutoPlayerActions::WalkAndDig(Ref<WorkerInstanceBase> worker, GridVector cell, GridVector obstacle) {
    if (!co_await Walk(worker, cell)) co_return;
    if (_obstacles->IsViableTargetAt(obstacle)) {
        const GridVector from = worker->Pos();
        MovableMarkerInstanceBase* occupant = _grid->TryGetMarkerAt(cell, worker.get());
        worker->SetPositionAndTarget(cell, obstacle, false);
        if (occupant) occupant->StepTo(from);
    }
    worker->SetModelPosition(worker->Pos());
}

Task<bool> AutoPlayerActions::Walk(Ref<WorkerInstanceBase> worker, GridVector to) {
    const GridVector from = worker->Pos();
    if (*AutoPlayerService::PerformWaitsAndVisualFlair) {
        const Task<> move = worker->MoveToPositionOverTime(from.ToVec3XZ(), to.ToVec3XZ());
        if (move.running()) co_await until([&] { return !move.running(); });
    }
    co_return worker && worker->Pos() == from && !(worker->Model() && worker->Model()->IsDragging());
}

// Waits up to a second for an action's popup to open. AutoPlayerPopupCloser then presses its button.
Task<> AutoPlayerActions::WaitForPopup() {
    for (const double end = Game::current().time() + 1; Game::current().time() < end; co_await nextFrame()) {
        if (_gameState->CurrentGameState() != GameStateTypes::MainGameplay) co_return;
    }
}

void AutoPlayerActions::Activate(IncomeGeneratorInstance& building) {
    building.Model()->ActivateUi()->ShowPopup();
    _currentAction = WaitForPopup();
}

void AutoPlayerActions::OpenGate(const GateInstance& gate) {
    gate.Model()->ActivateUi()->ShowPopup();
    _currentAction = WaitForPopup();
}

void AutoPlayerActions::Ring(const MetaObstacleInstance& bell) {
    publish(UIShowMagicObstaclePopupEvent{bell.IdPos()});
    _currentAction = WaitForPopup();
}

void AutoPlayerActions::Collect(IncomeGeneratorInstance& building) {
    const Vec2 seenAt = _camera->WorldCamera->toScreen(building.ModelWorldPosition());
    building.TryCollect({seenAt.x, seenAt.y, 0});
}
void AutoPlayerActions::Upgrade(IncomeGeneratorInstance& building) { building.Upgrader.AutoUpgrade(false); }
void AutoPlayerActions::Automate(IncomeGeneratorInstance& building) { building.Automate(false); }

void AutoPlayerActions::OpenBox(const BoxInstance& box) { publish(BoxTappedEvent{box.Id()}); }

void AutoPlayerActions::Throw(DareDiriInstance& bomb, const ObstacleInstance& target) {
    bomb.Land(target.IdPos().ToVec3XZ(), target.IdPos(), nullptr);
}

void AutoPlayerActions::PickUp(LevelGenericModel& thing) { thing.OnTouchDown({}); }

void AutoPlayerActions::Upgrade(const CardInstance& card) { publish(UpgradeCardEvent{card.CardID()}); }
void AutoPlayerActions::Upgrade(const MetaWumbleInstance& wumble) {
    publish(UpgradeMetaWumbleEvent{.MetaWumbleID = wumble.Id()});
}

void AutoPlayerActions::PickBlossom(GridVector cell) {
    _blossoms->TryCompleteBlossom(cell, false);
    _currentAction = WaitForPopup();
}
void AutoPlayerActions::ClaimFreeChest() { _freeChests->ClaimFreeChestReward(); }
void AutoPlayerActions::ClaimRacePrize() { _race->ClaimRaceRewards(); }
void AutoPlayerActions::Claim(const UnclaimedTier& tier) { _pass->ClaimTier(tier.TierIndex, tier.IsPremium); }

void AutoPlayerActions::Follow(FTUETarget* target) { _currentAction = Touch(target); }

Task<> AutoPlayerActions::Touch(Ref<FTUETarget> target) {
    struct Withdrawal {  // lifts the finger and hides the hand when Touch ends or is cancelled
        Ref<AutoPlayerInputSystem> finger;
        ~Withdrawal() {
            if (finger) finger->Withdraw();
        }
    } const withdrawal{_finger.get()};
    if (target)
        co_await _finger->MoveHandToPositionOverTimeAndClick(target->GetScreenTargetPos());
    else
        _finger->TapAtPosition(AutoPlayerInputSystem::MidScreenPosition());
    co_await nextFrame();
    _finger->ReleaseAtPosition(_finger->HandPosition());
}
