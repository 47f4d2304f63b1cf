#include "level/boxes/BoxFactory.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveHolds.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/RecordIds.h"
#include "engine/base/error.h"
#include "level/api/BoxMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/PickupMessages.h"
#include "level/boxes/BoxModel.h"
#include "level/boxes/BoxSettings.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/layout/LevelKit.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

Vec3 BoxInstance::ModelPos() const { return Model ? Model->object().position() : Pos().ToVec3XZ(); }

BoxFactory::BoxFactory() : _settings(_configService->GetGlobalConfig<BoxSettings>()) {
    on([this](const MoveAllBoxesToNextCheckPointEvent&) { run(MoveAllBoxesToNextCheckPoint()); });
    on([this](const LevelStartedEvent&) {  // the game may have been closed before the boxes moved along with the base
        const int checkpoint = _gridStateInfoProvider->CurrentBasePositionZ();  // 0 while no checkpoint is open
        const auto isLeftBehind = [=](const BoxInstance& box) { return checkpoint > 0 && box.Pos().z < checkpoint; };
        if (std::ranges::any_of(_boxes, isLeftBehind)) run(MoveAllBoxesToNextCheckPoint());
    });
    on([this](const GetSaveDataEvent& sections) { _boxData = sections.GetSaveData<BoxData>(); });
    on([this](const SaveDataLoadedEvent&) { RegisterStateData(); });
    _gridStateInfoProvider->RegisterOccupiedGroup(*this);
    _gridStateInfoProvider->RegisterTemporaryOccupiedGroup(*this);
    for (const BoxPrefabHolder& holder : _settings.AllBoxTypes)
        AddressableFactory::PreSpawnAsset(holder.BoxModelPrefab.Address, *_scope);
    AddressableFactory::PreSpawnAsset(_settings.BoxOpenParticle.Address, *_scope);
}

void BoxFactory::RegisterStateData() {
    // Subscribe first: if a saved box cannot be created, new workers still need theirs.
    on([this](const BoxTappedEvent& tap) { OnBoxTapped(tap.id); });
    on(&BoxFactory::CreateNewBoxInstance);
    for (const auto& record : _boxData->BoxDataList) CreateBoxInstance(record, false);
}

const BoxInstance* BoxFactory::TryGetBoxById(int id) const {
    const auto found = std::ranges::find(_boxes, id, &BoxInstance::Id);
    return found == _boxes.end() ? nullptr : &*found;
}

bool BoxFactory::HasBonusBoxActive() const {
    return std::ranges::count(_boxes, RewardBoxTypes::BonusBox, &BoxInstance::RewardBoxType) > 0;
}

bool BoxFactory::HasBoxAtPosition(GridVector cell) const {
    return _boxData && std::ranges::any_of(_boxData->BoxDataList, [cell](const auto& box) { return box->Pos == cell; });
}

void BoxFactory::CreateNewBoxInstance(const SpawnBoxEvent& request) {
    const int id = LowestFreeId(_boxData->BoxDataList);
    CreateBoxInstance(_boxData->AddBox(id, request.RewardId, request.Pos, request.RewardType, request.RewardBoxType),
                      true);
    publish(BoxSpawnedEvent{id, request.Pos, request.RewardType, request.RewardBoxType, request.AbilitySpawned});
}

void BoxFactory::CreateBoxInstance(const Saved<BoxedRewardData>& record, bool launch) {
    const AssetReference& look = _settings.GetBoxModel(record->RewardBoxType);
    SceneObject* container = _levelKit->BoxContainer.get();
    if (!container) return;
    auto* model = dynamic_cast<BoxModel*>(
        AddressableFactory::GetPooledAsset(look.Address, *_scope, container, record->Pos + container->position()));
    _boxes.push_back({record, model});
    if (model) model->Init(record->Id, record->RewardBoxType);
    if (model && launch && _levelKit->BoxLauncherContainer)
        model->FlyFrom(_levelKit->BoxLauncherContainer->position(), _settings.BoxSpawningTweenSettings);
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "CreateBoxInstance"});
}

void BoxFactory::RemoveBoxesOf(RewardTypes content) {
    for (const BoxInstance& box : std::vector(_boxes)) {
        if (box.RewardType() == content) Remove(box.Id());
    }
}

void BoxFactory::Remove(int id) {
    if (const BoxInstance* box = TryGetBoxById(id)) AddressableFactory::ReturnPooledAsset(box->Model.get());
    std::erase_if(_boxes, [id](const BoxInstance& box) { return box.Id() == id; });
    _boxData->RemoveBox(id);
}

void BoxFactory::OnBoxTapped(int id) {
    const BoxInstance* tapped = TryGetBoxById(id);
    if (!tapped) return;
    const BoxedRewardData box = *tapped->StateData;
    const Vec3 place = tapped->ModelPos();
    if (_settings.BoxOpenParticle.IsSet())
        run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.BoxOpenParticle, *_scope, place));
    {
        const SaveTransaction save(SaveGameEvent{.HasPlayed = true, .Source = "OnBoxTapped"});
        Remove(id);
        HandOverContent(box, place);
    }
    publish(BoxOpenedEvent{box.Pos, box.RewardId, box.RewardType, box.RewardBoxType});
}

void BoxFactory::HandOverContent(const BoxedRewardData& box, Vec3 place) {
    using enum RewardTypes;
    switch (box.RewardType) {
        case Worker: return publish(ReleaseWorkerEvent{box.RewardId, WorkerTypes::Normal, box.RewardBoxType});
        case PetWumble: return publish(ReleaseWorkerEvent{box.RewardId, WorkerTypes::PetWumble, box.RewardBoxType});
        case CurrencyInSeconds: return publish(LevelCurrencyClaimedEvent{box.RewardId, place});
        case Bonus: return publish(GiveBonusBoxRewardEvent{box.Pos});
        case DareDiri: return publish(ReleaseDareDiriEvent{box.RewardId});
        default: throw Error("Unknown reward type: \"{}\"", enumName(box.RewardType));
    }
}

void BoxFactory::TryReleaseAllWorkers() {
    for (const BoxInstance& box : std::vector(_boxes)) {
        if (box.RewardType() != RewardTypes::Worker && box.RewardType() != RewardTypes::PetWumble) continue;
        Remove(box.Id());
        HandOverContent(*box.StateData, {});
    }
}

void BoxFactory::RemoveAllBoxes() {
    for (const BoxInstance& box : std::exchange(_boxes, {})) AddressableFactory::ReturnPooledAsset(box.Model.get());
}

Task<> BoxFactory::MoveAllBoxesToNextCheckPoint() {
    co_await seconds(0.01);
    for (const BoxInstance& box : std::vector(_boxes)) {
        // Ignore the worker limit, because workers in boxes already count towards it.
        const auto cell = _gridStateInfoProvider->TryGetAvailableSpawnLocation({}, true);
        if (!cell) continue;
        box.StateData->Pos = *cell;
        if (box.Model) box.Model->PutAt(cell->ToVec3XZ());
        publish(OnBoxMovedEvent{box.RewardId(), *cell, box.RewardType()});
    }
    publish(SaveGameEvent{.Source = "MoveAllBoxesToNextCheckPointEvent"});
}
