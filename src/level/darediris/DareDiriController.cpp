#include "level/darediris/DareDiriController.h"

#include "core/save/SaveHolds.h"
#include "core/save/SaveMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/darediris/DareDiriAnimationParameters.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleInstance.h"
#include "presentation/haptics/HapticsService.h"

DareDiriController::DareDiriController() {
    on([this](const GiveDareDiriEvent& gift) {
        std::optional<GridVector> cell = gift.SpawnPos;
        if (!_grid->CheckSpawnPosition(gift.SpawnPos)) cell = _grid->TryGetAvailableSpawnLocation({}, true);
        _dareDirisFactory->CreateDareDiriInstance(gift.Level, gift.BoxType, cell.value_or(gift.SpawnPos),
                                                  DareDiriVariationTypes::Default);
    });
    on([this](const DareDiriMovedFromUserInputEvent& moved) { run(Settle(moved)); });
}

Task<> DareDiriController::Settle(DareDiriMovedFromUserInputEvent moved) {
    DareDiriInstance* bomb = _dareDirisFactory->TryGetDareDiriWithId(moved.Id);
    if (!bomb) co_return;
    if (ObstacleInstance* target = _dareDirisFactory->TryGetTargetAt(bomb->Pos(), moved.FinalPos)) {
        bomb->SetModelPosition(moved.FinalPos);
        co_await ExplodeOnObstacle(bomb, target);
    } else {
        if (moved.Partner && _dareDirisFactory->TryMergeDareDiris(*bomb, *moved.Partner))
            co_return HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
        co_await Land(bomb, moved);
    }
    publish(SaveGameEvent{.HasPlayed = !moved.Spawned, .Source = "Event_OnDareDiriMovedFromUserInput"});
}

Task<> DareDiriController::Land(Ref<DareDiriInstance> bomb, DareDiriMovedFromUserInputEvent moved) {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    bomb->SetGridPosition(moved.FinalPos);
    co_await bomb->MoveToPositionOverTime(moved.CurrentPosition, moved.FinalPos.ToVec3XZ());
    if (bomb && !moved.Spawned) bomb->TriggerAnimation(DareDiriAnimationParameters::T_LAND);
}

Task<> DareDiriController::ExplodeOnObstacle(Ref<DareDiriInstance> bomb, Ref<ObstacleInstance> obstacle) {
    const GridVector target = obstacle->IdPos();
    // Publish this before LightFuse, after which the bomb can no longer be found by its ID.
    publish(DareDiriExplosionTargetSet{bomb->Id(), target});
    _dareDirisFactory->LightFuse(*bomb, *obstacle);
    co_await bomb->RunExplosionAnim();
    {
        const SaveTransaction bombForDamage("ExplodeOnObstacle");
        _dareDirisFactory->Spend(*bomb);
        publish(ObstacleOnHitEvent{target, bomb->Pos()});
        obstacle->ForceApplyDamage(bomb->ExplosiveDamage());
        publish(DareDiriExplodedOnTargetEvent{bomb->Id(), target});
    }
    co_await bomb->RunAfterExplosionAnim();
    _dareDirisFactory->OnExplode(*bomb);
}
