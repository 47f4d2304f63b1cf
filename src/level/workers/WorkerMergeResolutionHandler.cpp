#include "level/workers/WorkerMergeResolutionHandler.h"

#include <algorithm>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerSettings.h"

WorkerMergeResolutionHandler::WorkerMergeResolutionHandler()
    : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<WorkerSettings>()) {}

bool WorkerMergeResolutionHandler::CanMergeWorkers(const WorkerInstanceBase& a, const WorkerInstanceBase& b) const {
    return &a != &b && a.IsActive() && b.IsActive() && a.LevelIndex() == b.LevelIndex() && !b.IsMaxLevel();
}

static const char* saveSource(WorkerTypes absorbed, WorkerTypes upgraded) {
    if (upgraded == WorkerTypes::Normal) return "TryMergeWorkers";
    return absorbed == WorkerTypes::Normal ? "TryMergePetWumbleAndWorker" : "TryMergePetWumbleAndPetWumble";
}

bool WorkerMergeResolutionHandler::TryMergeWorkers(int aId, WorkerTypes aType, int bId, WorkerTypes bType,
                                                   bool isPlayers) {
    if (aType == WorkerTypes::PetWumble) {
        std::swap(aId, bId);
        std::swap(aType, bType);
    }
    WorkerFactoryBase &absorbing = _crew->FamilyOf(aType), &upgrading = _crew->FamilyOf(bType);
    const WorkerInstanceBase* absorbed = absorbing.TryGetWorkerWithId(aId);
    WorkerInstanceBase* upgraded = upgrading.TryGetWorkerWithId(bId);
    if (!absorbed || !upgraded || !CanMergeWorkers(*absorbed, *upgraded) || !absorbed->WillMergeWith(upgraded))
        return false;

    absorbing.TryRemoveWorkerWithId(aId);
    upgraded->AdjustLevel(1);
    const int level = upgraded->LevelIndex();
    upgrading.PreLoadWorkerVisual(level + 1);
    publish(WorkersMergedEvent{aId, aType, bId, bType, level});
    publish(WorkerCountChangedEvent());
    publish(SaveGameEvent{.HasPlayed = isPlayers, .Source = saveSource(aType, bType)});
    return true;
}

int WorkerMergeResolutionHandler::GetHighestActiveWorkerLevelIndex() const {
    return std::max(_workerFactory->GetHighestActiveWorkerLevelIndex(),
                    _petWumbleFactory->GetHighestActiveWorkerLevelIndex());
}

int WorkerMergeResolutionHandler::GetLowestActiveWorkerLevelIndex() const {
    return std::min(_workerFactory->GetLowestActiveWorkerLevelIndex(),
                    _petWumbleFactory->GetLowestActiveWorkerLevelIndex());
}

std::optional<int> WorkerMergeResolutionHandler::LoneLowestLevelIndex() const {
    const int lowest = GetLowestActiveWorkerLevelIndex();
    const bool isPetAmongThem =
        _petWumbleFactory->IsPetWumbleActive() && _petWumbleFactory->GetLowestActiveWorkerLevelIndex() == lowest;
    if (_workerFactory->GetTotalActiveWorkersAtIndex(lowest) + isPetAmongThem != 1) return std::nullopt;
    return lowest;
}

bool WorkerMergeResolutionHandler::IsLeftBehind(int levelIndex) const {
    return levelIndex < _workerFactory->CurrentSpawnerLevelIndex() - _settings.LevelsUntilLeftBehind;
}
