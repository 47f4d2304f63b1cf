#include "level/pet/PetWumbleFactory.h"

#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "level/api/PetMessages.h"
#include "level/pet/PetWumbleInstance.h"
#include "level/pet/PetWumbleSettings.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/effects/animators/AnimationEventID.h"
#include "presentation/visuals/CharacterVisuals.h"

CONTENT(PetWumbleSettings, OnJumpFromOutlookPostEvent, _workerSettings, _baseBonusDmgMultiplier,
        _baseSplashDmgMultiplier)
CONTENT(GlobalPetWumbleSettings, ModelPrefab, DragLerpSpeed, LerpAnimationDuration, WorkerSleepAnimationIdleInterval,
        EnemyModelPrefab, BoneOffset)

PetWumbleFactory::PetWumbleFactory(Inject<ConfigService> config)
    : WorkerFactoryBase(config->GetDynamicConfig<PetWumbleSettings>(),
                        config->GetGlobalConfig<GlobalPetWumbleSettings>(),
                        config->GetDynamicConfig<AllPetWumbleVisuals>()),
      _petSettings(config->GetDynamicConfig<PetWumbleSettings>()) {}

Saved<PetWumbleData> PetWumbleFactory::MainPetWumbleData() const {
    Records<PetWumbleData>& records = _workforceData->PetWumbleDataList;
    if (records.empty()) records.emplace_back()->Pos = InactivePetWumblePlacementPos;
    return records.front();
}

PetWumbleInstance* PetWumbleFactory::MainPetWumbleInstance() const {
    return TotalActiveWorkers() > 0 ? static_cast<PetWumbleInstance*>(&(*this)[0]) : nullptr;
}

bool PetWumbleFactory::IsPetWumbleActive() const { return TotalActiveWorkers() > 0 && (*this)[0].IsActive(); }

std::vector<Saved<WorkerData>> PetWumbleFactory::GetWorkforce() const {
    if (!_workforceData || _activeCampaign->IsEvent()) return {};
    return {MainPetWumbleData()};
}

int PetWumbleFactory::CurrentSpawnerLevelIndex() const {
    if (_activeCampaign->IsEvent()) return 0;
    return IsPetWumbleActive() ? (*this)[0].LevelIndex() : -1;
}

float PetWumbleFactory::WorkerSleepAnimationIdleInterval() const {
    return static_cast<const GlobalPetWumbleSettings&>(GlobalSettings()).WorkerSleepAnimationIdleInterval;
}

double PetWumbleFactory::GetWorkerSplashMultiplierAtLevel(int) const { return _petSettings->_baseSplashDmgMultiplier; }

std::vector<IWorker*> PetWumbleFactory::GetWorkersApplyingSplashDMGToPosition(
    const std::vector<GridVector>& cells) const {
    PetWumbleInstance* pet = MainPetWumbleInstance();
    const std::optional<GridVector> splashed = pet ? pet->SplashedCell() : std::nullopt;
    if (!splashed || std::ranges::find(cells, *splashed) == cells.end()) return {};
    return {pet};
}

// There is only one pet, so this just changes its level.
Saved<WorkerData> PetWumbleFactory::AddNewWorker(int, int levelIndex) {
    MainPetWumbleData()->LevelIndex = levelIndex;
    return MainPetWumbleData();
}

WorkerInstanceBase* PetWumbleFactory::SpawnNewWorker(const Saved<WorkerData>& record) {
    PetWumbleInstance* pet = MainPetWumbleInstance();
    if (!pet) return WorkerFactoryBase::SpawnNewWorker(record);
    pet->RefreshLevel();
    if (pet->IsActive())
        pet->AnnounceArrival();
    else
        pet->SetGridPosition(InactivePetWumblePlacementPos);
    return pet;
}

void PetWumbleFactory::RemoveEntireWorkforce() { publish(DeactivatePetWumbleEvent()); }

std::unique_ptr<WorkerInstanceBase> PetWumbleFactory::MakeInstance(const Saved<WorkerData>&, WorkerModelBase* model) {
    return std::make_unique<PetWumbleInstance>(MainPetWumbleData(), model, *this);
}

void PetWumbleFactory::RegisterStateData() {
    if (_activeCampaign->IsEvent()) return;
    PetWumbleData& record = *MainPetWumbleData();
    record.Locked = false;
    if (!record.IsActive) {
        record.Pos = InactivePetWumblePlacementPos;
        record.TargetPos.reset();
    }
    WorkerFactoryBase::RegisterStateData();
}

// Highlights possible merges between the pet and workers. If the player holds the pet, highlights the workers of its
// level. If the player holds a worker of the pet's level, highlights the pet.
void PetWumbleFactory::ShowMergePartners(WorkerTypes heldType, int heldId, bool show) {
    WorkerFactoryBase &pets = *this, &workers = *_workerFactory;
    const bool isPet = heldType == WorkerTypes::PetWumble;
    if (const WorkerInstanceBase* held = (isPet ? pets : workers).TryGetWorkerWithId(heldId))
        (isPet ? workers : pets).SelectAllMergeableWorkersWithLevel(held->LevelIndex(), show);
}
