#include "debug/autoplayer/AutoPlayerHands.h"

#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "engine/base/log.h"
#include "engine/world/world_view.h"
#include "hud/HUD.h"
#include "level/api/ActivationMessages.h"
#include "level/api/BoxMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/gates/GateInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelGenericModel.h"
#include "level/workers/WorkerInstanceBase.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardInstance.h"
#include "ui/TollmarkUIPanelService.h"

bool AutoPlayerHands::CanHire() const { return InputService::CanTap(); }

void AutoPlayerHands::Hire() {
    if (HUD* hud = _panelService->GetPanel<HUD>()) return hud->Btn_TrySpawnWorker();
    logError("AutoPlayerNode_PurchaseWorker _hudRef is null. Cannot simulate Purchase.");
}

void AutoPlayerHands::Merge(WorkerInstanceBase& a, WorkerInstanceBase& b) { _walk = WalkAndMerge(&a, &b); }

void AutoPlayerHands::Place(WorkerInstanceBase& worker, GridVector cell, GridVector obstacle) {
    _walk = WalkAndDig(&worker, cell, obstacle);
}

Task<> AutoPlayerHands::WalkAndMerge(Ref<WorkerInstanceBase> a, Ref<WorkerInstanceBase> b) {
    if (!co_await Walk(a, b->Pos())) co_return;
    if (b && _mergeHandler->TryMergeWorkers(a->Id(), a->WorkerType(), b->Id(), b->WorkerType())) co_return;
    a->SetModelPosition(a->Pos());
}

Task<> AutoPlayerHands::WalkAndDig(Ref<WorkerInstanceBase> worker, GridVector cell, GridVector obstacle) {
    if (!co_await Walk(worker, cell)) co_return;
    if (_obstacles->IsViableTargetAt(obstacle) && !_grid->PositionOccupied(cell, worker->Id(), false))
        worker->SetPositionAndTarget(cell, obstacle, false);
    worker->SetModelPosition(worker->Pos());
}

Task<bool> AutoPlayerHands::Walk(Ref<WorkerInstanceBase> worker, GridVector to) {
    const GridVector from = worker->Pos();
    if (*AutoPlayerService::PerformWaitsAndVisualFlair) {
        const Task<> move = worker->MoveToPositionOverTime(from.ToVec3XZ(), to.ToVec3XZ());
        if (move.running()) co_await until([&] { return !move.running(); });
    }
    co_return worker && worker->Pos() == from && !(worker->Model() && worker->Model()->IsDragging());
}

void AutoPlayerHands::Activate(IncomeGeneratorInstance& building) { building.Unlock(true); }
void AutoPlayerHands::Collect(IncomeGeneratorInstance& building) {
    const Vec2 seenAt = _camera->WorldCamera->toScreen(building.ModelWorldPosition());
    building.TryCollect({seenAt.x, seenAt.y, 0});
}
void AutoPlayerHands::Upgrade(IncomeGeneratorInstance& building) { building.Upgrades.AutoUpgrade(false); }
void AutoPlayerHands::Automate(IncomeGeneratorInstance& building) { building.Automate(false); }

void AutoPlayerHands::OpenGate(const GateInstance& gate) {
    using enum ActivationObjectTypes;
    publish(ActivationFromUiEvent{gate.IdPos(), gate.IsFinalGate() ? Gate : Checkpoint});
}

void AutoPlayerHands::OpenBox(const BoxInstance& box) { publish(BoxTappedEvent{box.Id()}); }

void AutoPlayerHands::Throw(DareDiriInstance& bomb, const ObstacleInstance& target) {
    bomb.Land(target.IdPos().ToVec3XZ(), target.IdPos(), nullptr);
}

void AutoPlayerHands::PickUp(LevelGenericModel& thing) { thing.OnTouchDown({}); }

void AutoPlayerHands::Ring(const MetaObstacleInstance& bell) { publish(UIShowMagicObstaclePopupEvent{bell.IdPos()}); }

void AutoPlayerHands::Upgrade(const CardInstance& card) { publish(UpgradeCardEvent{card.CardID()}); }
void AutoPlayerHands::Upgrade(const MetaWumbleInstance& wumble) {
    publish(UpgradeMetaWumbleEvent{.MetaWumbleID = wumble.Id()});
}
