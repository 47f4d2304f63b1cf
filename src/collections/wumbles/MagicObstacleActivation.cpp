#include "collections/wumbles/MagicObstacleActivation.h"

#include "abilities/api/AbilityMessages.h"
#include "analytics/api/MagicWumbleActiveEvent.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "core/save/SaveHolds.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "level/api/ActivationMessages.h"
#include "level/obstacles/MetaObstacleFactory.h"

bool MagicObstacleActivation::CanActivateObstacle(const MetaObstacleInstance& obstacle,
                                                  const MetaWumbleInstance& wumble) const {
    return !obstacle.IsRemoved && wumble.WumbleLevel() >= obstacle.RequiredWumbleLevel() &&
           _metaObstacles->CanAccessMetaObstacle(obstacle.IdPos());
}

void MagicObstacleActivation::Activate(const MetaObstacleInstance& obstacle, const MetaWumbleInstance& wumble) {
    if (_isRunning || !CanActivateObstacle(obstacle, wumble)) return;
    run(ProcessActivationSequenceAsync(obstacle.IdPos(), wumble.Id()));
    MagicWumbleActiveParameters report{
        .abilityID = "Destroy Magic Obstacle", .wumbleID = wumble.Data.name(), .wumbleStatus = "Active"};
    report.abilityData.set("gridPos", obstacle.IdPos().ToString());
    report.abilityData.set("obstacleLevel", obstacle.RequiredWumbleLevel());
    report.abilityData.set("wumbleLevel", wumble.WumbleLevel());
    publish(MagicWumbleActiveEvent{report});
}

Task<> MagicObstacleActivation::ProcessActivationSequenceAsync(GridVector cell, ElementId wumble) {
    try {
        const ScopedFlag running(_isRunning);
        co_await PlayActivationMoment(wumble);
    } catch (const Error& error) {  // the obstacle still breaks
        logException(error, "MagicObstacleActivation");
    }
    publish(ActivationFromUiEvent{cell, ActivationObjectTypes::MetaObstacle});
    publish(SaveGameEvent{.HasPlayed = true, .Source = "MagicObstacleActivation"});
    publish(AbilityVisualisationStateUpdatedEvent{.HolderId = wumble, .State = VisualisationState::Finishing});
}

Task<> MagicObstacleActivation::PlayActivationMoment(ElementId wumble) {
    const SaveLock lock = SaveLock::Take();
    const AbilityVisualisationStateUpdatedEvent start{.HolderId = wumble, .State = VisualisationState::Starting};
    publish(start);
    co_await until([&] { return start.Handlers.Done(); });
    _isMomentOver = false;
    publishOrThrow(UIShowAbilityActivationPopupEvent{.WumbleId = wumble,
                                                     .OnComplete = callback([this] { _isMomentOver = true; })});
    co_await until([this] { return _isMomentOver; });
}
