#include "level/pet/PetWumbleActivation.h"

#include <algorithm>
#include <optional>

#include "collections/api/PetOutfitMessages.h"
#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveHolds.h"
#include "core/util/Numbers.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/MarkerMessages.h"
#include "level/api/PetMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/layout/LevelKit.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleInstance.h"
#include "level/pet/PetWumbleModel.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/effects/SceneMarkers.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "rewards/cards/ICardInfo.h"

PetWumbleActivation::PetWumbleActivation() {
    on([this](const SaveDataLoadedEvent&) { OnSaveDataLoaded(); });
    on(&PetWumbleActivation::TogglePetWumble);
    on([this](const ActivatePetWumbleEvent& request) { ActivatePetWumble(request.UseLastKnownIndex); });
    on([this](const DeactivatePetWumbleEvent&) { DeactivatePetWumble(); });
    // the rival may have to appear or leave
    on([this](const JubbleBoneRaceUpdatedEvent&) { RefreshJubbleBoneRaceVisuals(); });
    on([this](const GateOpenedEvent& gate) {  // The grid handles this message first, so the base has already moved.
        if (gate.IsFinalGate || !_pet) return;
        if (!_transition.running()) ShowPet();
        RefreshJubbleBoneRaceVisuals();
    });
    on([this](const NewPetOutfitSelectedEvent&) {
        if (!_pet) return;
        _pet->RefreshLevel();
        if (!_transition.running()) ShowPet();
    });
}

void PetWumbleActivation::OnSaveDataLoaded() {
    _pet = _petWumbleFactory->MainPetWumbleInstance();
    if (!_pet) return;
    _posts.ReplaceWalls(*_levelKit->WallContainer,
                        _configService->NeedDynamicConfig<AllPetWumbleVisuals>().OutlookPostVisual);
    ShowPet();
}

void PetWumbleActivation::TogglePetWumble(const TogglePetWumbleAvailableEvent& race) {
    if (!_pet) return;
    _wumbleAvailable = race.SetActive;
    _petTimerPaused = race.PetTimerPaused;
    _petTimerActive = race.PetTimerActive;
    if (!_transition.running()) ShowPet();
    RefreshJubbleBoneRaceVisuals();
    _useLastKnownLevel = race.UseLastKnownLevel;
    Want(_wumbleAvailable && _petTimerActive);
}

void PetWumbleActivation::ActivatePetWumble(bool useLastKnownIndex) {
    if (!_pet || !_wumbleAvailable || !_petTimerActive) return;
    _useLastKnownLevel = useLastKnownIndex;
    Want(true);
}

void PetWumbleActivation::DeactivatePetWumble() {
    if (_pet) Want(false);
}

void PetWumbleActivation::Want(bool active) {
    _isWanted = active;
    if (!_transition.running()) _transition = Follow();
}

Task<> PetWumbleActivation::Follow() {
    while (_pet->IsActive() != _isWanted) co_await (_isWanted ? JumpOntoTheGrid() : GoHome());
    if (!_isWanted) _rival.Hide();
}

Task<> PetWumbleActivation::JumpOntoTheGrid() {
    const auto freeCell = [this] { return _gridStateInfoProvider->TryGetAvailableSpawnLocation({}, true); };
    std::optional<GridVector> cell = freeCell();
    while (!cell && _isWanted) {
        co_await nextFrame();
        cell = freeCell();
    }
    if (!_isWanted) co_return;

    const double bonus = _cardInfo->TryGetStatCardValue(CardStatTypes::VudOdudaBaseLevelIncrease).value_or(0);
    PetWumbleData& record = *_petWumbleFactory->MainPetWumbleData();
    record.Pos = *cell;
    const int hiredLevel = _workerFactory->CurrentSpawnerLevelIndex();
    // If requested, the pet keeps its previous level, unless that of new workers is higher by now.
    const int level =
        (_useLastKnownLevel ? std::max(record.LevelIndex, hiredLevel) : hiredLevel) + Truncate<int>(bonus);
    co_await _pet->JumpTo(*cell);

    // Save the level only after the jump. Otherwise, if the game were closed during the jump, the card's bonus would be
    // added twice.
    record.LevelIndex = level;
    _pet->RefreshLevel();

    // The player may have put a marker on the cell during the jump.
    if (!_gridStateInfoProvider->HasRoom(*cell))
        record.Pos = _gridStateInfoProvider->TryGetRoomNear(*cell).value_or(*cell);
    record.IsActive = true;
    ShowPet();
    _pet->AnnounceArrival();
    // Collects currency and triggers abilities on the pet's cell.
    publish(MarkerDisplacedEvent{_pet->Id(), _pet->MarkerType(), record.Pos});
    publish(WorkerCountChangedEvent());
    RefreshJubbleBoneRaceVisuals();
}

Task<> PetWumbleActivation::GoHome() {
    if (_pet->Model()) _pet->Model()->CancelDrag();
    LeaveAWorkerBehind();
    if (_pet->Model()) _pet->PetModel()->ShowActive(false, _pet->LevelIndex());
    if (const SceneObject* home = Home())
        co_await _pet->MoveToPositionOverTime(_pet->ModelWorldPosition(), home->position(), false);
    ShowPet();
}

// Replaces the pet with a worker that takes over its level, cell and target.
void PetWumbleActivation::LeaveAWorkerBehind() {
    const SaveTransaction petForWorker("DeactivatePetWumble");
    const WorkerData before = *_petWumbleFactory->MainPetWumbleData();
    _petWumbleFactory->MainPetWumbleData()->IsActive = false;
    _pet->ResetTarget();
    _pet->SetGridPosition(PetWumbleFactory::InactivePetWumblePlacementPos);

    const auto record =
        _workerFactory->CurrentWorkforceData()->AddWorker(_workerFactory->GetNextFreeId(), before.LevelIndex);
    record->Pos = before.Pos;
    WorkerInstanceBase* worker = _workerFactory->SpawnNewWorker(record);
    publish(WorkerSpawnedEvent{WorkerTypes::Normal, before.LevelIndex, true});
    if (worker && before.TargetPos) worker->SetTargetPos(before.TargetPos, false);
}

// Returns the pet's seat on the post nearest to the base, or null.
SceneObject* PetWumbleActivation::Home() const {
    return _levelKit->StarterBuildingT ? _posts.NearestStandPoint(_levelKit->StarterBuildingT->position()) : nullptr;
}

void PetWumbleActivation::ShowPet() {
    PetWumbleModel* model = _pet->PetModel();
    if (!model) return;
    const SceneObject* home = Home();
    const bool isActive = _pet->IsActive();
    model->object().setActive(isActive || (_wumbleAvailable && home));
    model->ShowActive(isActive, _pet->LevelIndex());
    if (!isActive && home) model->object().setPosition(home->position());
}

void PetWumbleActivation::RefreshJubbleBoneRaceVisuals() {
    const GateInstance* gate = _gateFactory->NextGate();
    if (!_wumbleAvailable || !_petTimerActive || !gate || !gate->Model()) return;
    if (!_boneRace->HasBonesToFind()) return _rival.Hide();
    const auto* lastSeat = _levelKit->WallContainer->getBelow<EvilWumbleStationSittingPositionVisualTag>();
    SceneObject* seat = !gate->IsFinalGate() ? _posts.NearestStandPoint(gate->ModelWorldPosition())
                        : lastSeat           ? &lastSeat->object()
                                             : nullptr;
    if (seat) _rival.Guard(*seat, _petTimerPaused);
}
