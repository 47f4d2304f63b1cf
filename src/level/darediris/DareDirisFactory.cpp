#include "level/darediris/DareDirisFactory.h"

#include <algorithm>
#include <climits>

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/RecordIds.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "level/api/BoxMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/darediris/DareDiriAnimationParameters.h"
#include "level/darediris/DareDiriModel.h"
#include "level/darediris/GlobalDareDiriSettings.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/layout/LevelKit.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/visuals/LevelThemeVisuals.h"
#include "rewards/cards/ICardInfo.h"

CONTENT(GlobalDareDiriSettings, ModelPrefab, DragLerpSpeed, LerpAnimationDuration, MaxBombsAllowedOnField,
        DPSMultiplier, CeaseSpawnWhenXLevelsHigherThanWorker, SpawnCapForTimeLimit, CooldownForSpawnCapMin,
        DamageHudOffsetForObstacle, DamageHudOffsetForIncomeGenerator, DamageHudOffsetForGate)

// Returns the visuals of the campaign's levels. Do not call this in the constructor: it throws if the campaign has no
// levels, and that error should be reported when the level starts.
static const LevelThemeVisuals& ThemeOf(ConfigService& config) {
    return *config.NeedDynamicConfig<LevelLayoutSet>().VisualLayout;
}

DareDirisFactory::DareDirisFactory() : _settings(_configService->GetGlobalConfig<GlobalDareDiriSettings>()) {
    _gridStateInfoProvider->RegisterOccupiedGroup(*this);
    on([this](const GetSaveDataEvent& sections) { Load(sections.GetSaveData<DareDirisMapData>()); });
    on([this](const LevelStartedEvent&) {
        for (const auto& bomb : _bombs) bomb->LeaveTakenCell(*_gridStateInfoProvider);
    });
    on([this](const ReleaseDareDiriEvent& release) { ReleaseFromBox(release.DareDiriID); });
    on([this](const OnBoxMovedEvent& moved) {
        const auto record = FindRecord(moved.RewardID);
        if (moved.RewardType == RewardTypes::DareDiri && record && record->Locked) record->Pos = moved.GridVector;
    });
    on([this](const DareDiriPickedUpByPlayerEvent& held) { SelectAllMergeableDareDiris(held.DareDiriID, true); });
    on([this](const DareDiriReleasedFromPlayerTouchEvent& released) {
        SelectAllMergeableDareDiris(released.DareDiriId, false);
    });
    on([this](const RequestPositionOfInterestEvent& request) {
        if (IsAboutToBurstAt(request.Pos)) publish(RequestedPositionOfInterestEvent{INT_MAX, "DareDiri"});
    });
}

DareDirisFactory::~DareDirisFactory() { end(); }

const DareDiriVisual& DareDirisFactory::GetDareDiriVisual(DareDiriVariationTypes variation) const {
    return ThemeOf(*_configService).GetDareDiriVisual(variation);
}

void DareDirisFactory::PreSpawnAssets() {
    std::vector<std::string> addresses;
    for (const DareDiriVisual& look : ThemeOf(*_configService).AllDareDiriVisuals) {
        for (const AssetReference* each : {&look.VisualElement, &look.MergeParticle, &look.RevealParticle,
                                           &look.BombLitParticle, &look.BombExplodeParticle}) {
            if (!std::ranges::count(addresses, each->Address)) addresses.push_back(each->Address);
        }
    }
    addresses.push_back(_settings.ModelPrefab.Address);
    for (const std::string& address : addresses) AddressableFactory::PreSpawnAsset(address, *_scope);
}

DareDiriInstance* DareDirisFactory::TryGetDareDiriWithId(int id) const {
    const auto found = std::ranges::find(_bombs, id, &DareDiriInstance::Id);
    return found == _bombs.end() ? nullptr : found->get();
}

DareDiriInstance* DareDirisFactory::TryGetDareDiriAtPosition(GridVector cell, const LivingObject* except) const {
    const auto found =
        std::ranges::find_if(_bombs, [&](const auto& bomb) { return bomb->Pos() == cell && bomb.get() != except; });
    return found == _bombs.end() ? nullptr : found->get();
}

Saved<DareDiriData> DareDirisFactory::FindRecord(int id) const {
    return _mapData ? RecordWithId(_mapData->DareDiriDataList, id) : Saved<DareDiriData>();
}

bool DareDirisFactory::IsPositionOccupied(GridVector pos, int id, bool checkAll) const {
    return _mapData && std::ranges::any_of(_mapData->DareDiriDataList, [&](const auto& record) {
               return record->Pos == pos && (checkAll || record->Id == id);
           });
}

bool DareDirisFactory::CanSpawnDareDiri() const {
    if (!_mapData || !_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::DareDiris)) return false;
    if (TotalActiveBombs() >= _settings.MaxBombsAllowedOnField) return false;
    const int tooHigh =
        _workerMerges->GetHighestActiveWorkerLevelIndex() + _settings.CeaseSpawnWhenXLevelsHigherThanWorker;
    if (std::ranges::any_of(_bombs, [&](const auto& bomb) { return bomb->LevelIndex() >= tooHigh; })) return false;

    const int64_t now = _timeService->NowTicks(), since = now - _settings.CooldownForSpawnCapMinTicks();
    const auto cameLately = [&](const auto& each) {
        return each->TimeOfSpawnTicks > since && each->TimeOfSpawnTicks < now;
    };
    return std::ranges::count_if(_mapData->DareDiriDataList, cameLately) < _settings.SpawnCapForTimeLimit;
}

float DareDirisFactory::GetDareDiriBonusBoxReplacementSpawnChance() const {
    return float(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalExtraChanceToSpawnDareDiri).value_or(0));
}

void DareDirisFactory::Load(const Saved<DareDirisMapData>& section) {
    RemoveAllDareDiris();
    _mapData = section;
    if (_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::DareDiris)) PreSpawnAssets();
    for (const Saved<DareDiriData>& record : _mapData->DareDiriDataList) {
        if (!record->Locked) MakeInstance(record);
    }
}

DareDiriInstance& DareDirisFactory::MakeInstance(const Saved<DareDiriData>& record) {
    SceneObject* container = _levelKit->GenericSpawnContainer.get();
    const Vec3 base = container ? container->position() : Vec3();
    auto* model = dynamic_cast<DareDiriModel*>(AddressableFactory::GetPooledAsset(
        _settings.ModelPrefab.Address, *_scope, container, base + record->Pos.ToVec3XZ()));
    DareDiriInstance& bomb = *_bombs.emplace_back(std::make_unique<DareDiriInstance>(record, model, *this));
    if (model) model->Init(bomb, *this);
    bomb.RefreshLevel();
    publish(DareDiriCountChangedEvent());
    return bomb;
}

void DareDirisFactory::BringIntoPlay(const Saved<DareDiriData>& record) {
    const Ref<DareDiriInstance> bomb = &MakeInstance(record);
    publish(DareDiriMovedFromUserInputEvent{record->Id, bomb->ModelWorldPosition(), record->Pos, record->Pos, true});
    if (bomb) bomb->TriggerAnimation(DareDiriAnimationParameters::T_SPAWN);
    publish(DareDiriSpawnedEvent());
}

void DareDirisFactory::CreateDareDiriInstance(int levelIndex, RewardBoxTypes boxType, GridVector spawnPos,
                                              DareDiriVariationTypes variation) {
    if (levelIndex < 0 || !_mapData) return;
    const int id = LowestFreeId(_mapData->DareDiriDataList);
    const auto record = _mapData->AddDareDiri(id, std::min(levelIndex, DareDiriInstance::HighestNewLevel), variation);
    record->TimeOfSpawnTicks = _timeService->NowTicks();
    record->Pos = spawnPos;
    record->Locked = boxType != RewardBoxTypes::None;
    if (record->Locked)
        publish(SpawnBoxEvent{id, spawnPos, RewardTypes::DareDiri, boxType, false});
    else
        BringIntoPlay(record);
    publish(DareDiriCountChangedEvent());
}

void DareDirisFactory::SpawnNewDareDiri(GridVector spawnPos, DareDiriVariationTypes variation) {
    CreateDareDiriInstance(_workerMerges->GetHighestActiveWorkerLevelIndex(), RewardBoxTypes::NormalBox, spawnPos,
                           variation);
}

void DareDirisFactory::ReleaseFromBox(int id) {
    const auto record = FindRecord(id);
    if (!record || !record->Locked) return;
    record->Locked = false;
    BringIntoPlay(record);
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

double DareDirisFactory::GetBaseDamageAtLevel(int levelIndex) const {
    return _workerFactory->GetWorkerDirectDPSAtLevel(levelIndex);
}

double DareDirisFactory::GetWorkerDamageAtLevel(int levelIndex) const {
    return _workerFactory->GetTotalDirectDPSWithAllBonusesAdded(GetBaseDamageAtLevel(levelIndex));
}

float DareDirisFactory::GetDamageMultiplier() const {
    return float(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalDareDiriDamageMultiplier).value_or(1));
}

double DareDirisFactory::GetExplosiveDamageAtLevel(int levelIndex) const {
    return GetWorkerDamageAtLevel(levelIndex) * GetDamageMultiplier() * _settings.DPSMultiplier;
}

bool DareDirisFactory::CanTargetObstacle(GridVector from, const ObstacleInstance& obstacle) const {
    return _gridStateInfoProvider->IsClearPathBetweenGridPositionsOrAnyAdjacentTiles(from,
                                                                                     obstacle.OccupyingGridPositions());
}

ObstacleInstance* DareDirisFactory::TryGetTargetAt(GridVector from, GridVector cell) const {
    ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
    return obstacle && obstacle->IsTargetable() && CanTargetObstacle(from, *obstacle) ? obstacle : nullptr;
}

bool DareDirisFactory::CanMergeDareDiris(const DareDiriInstance& first, const DareDiriInstance& second) {
    return first.Id() != second.Id() && first.LevelIndex() == second.LevelIndex() && !second.IsMaxLevel();
}

bool DareDirisFactory::CanMergeDareDiris(int firstId, int secondId) const {
    const DareDiriInstance *first = TryGetDareDiriWithId(firstId), *second = TryGetDareDiriWithId(secondId);
    return first && second && CanMergeDareDiris(*first, *second);
}

// The bomb of the rarer variation survives. If both have the same variation, the dragged bomb survives.
bool DareDirisFactory::TryMergeDareDiris(DareDiriInstance& dragged, DareDiriInstance& standing) {
    if (!CanMergeDareDiris(dragged, standing) || !dragged.WillMergeWith(&standing)) return false;
    const bool standingStays = dragged.StateData().VariationType < standing.StateData().VariationType;
    DareDiriInstance& survivor = standingStays ? standing : dragged;
    const DareDiriData absorbed = (standingStays ? dragged : standing).StateData();

    survivor.StateData().TimeOfSpawnTicks = std::max(survivor.StateData().TimeOfSpawnTicks, absorbed.TimeOfSpawnTicks);
    survivor.SetGridPosition(standing.Pos());
    RemoveDareDiri(absorbed.Id);
    survivor.IncrementLevel();
    publish(DareDirisMergedEvent{absorbed.Id, survivor.Id()});
    publish(DareDiriCountChangedEvent());
    publish(SaveGameEvent{.HasPlayed = true, .Source = "TryMergeDareDiris"});
    return true;
}

void DareDirisFactory::SelectAllMergeableDareDiris(int id, bool select) {
    const DareDiriInstance* held = TryGetDareDiriWithId(id);
    if (!held) return;
    for (const auto& bomb : _bombs)
        bomb->SetMergeAble(select && bomb.get() != held && bomb->LevelIndex() == held->LevelIndex());
}

// Removes a bomb from its list, so that lookups do not find it while it explodes or is destroyed. Returns null if it is
// not in the list.
static std::unique_ptr<DareDiriInstance> TakeOut(std::vector<std::unique_ptr<DareDiriInstance>>& bombs,
                                                 const DareDiriInstance* bomb) {
    const auto found = std::ranges::find_if(bombs, [bomb](const auto& each) { return each.get() == bomb; });
    if (found == bombs.end()) return {};
    auto taken = std::move(*found);
    bombs.erase(found);
    return taken;
}

void DareDirisFactory::LightFuse(DareDiriInstance& bomb, ObstacleInstance& target) {
    bomb.SetCanBeTouchedByPlayer(false);
    bomb.Target = &target;
    if (auto taken = TakeOut(_bombs, &bomb)) _exploding.push_back(std::move(taken));
}

bool DareDirisFactory::IsAboutToBurstAt(GridVector cell) const {
    const ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
    return obstacle && std::ranges::any_of(_exploding, [&](const auto& bomb) { return bomb->Target == obstacle; });
}

void DareDirisFactory::Spend(DareDiriInstance& bomb) {
    bomb.Target = {};
    std::erase_if(_mapData->DareDiriDataList, [&](const auto& record) { return &*record == &bomb.StateData(); });
}

void DareDirisFactory::OnExplode(DareDiriInstance& bomb) {
    if (const auto taken = TakeOut(_exploding, &bomb)) taken->DestroyModel();
}

void DareDirisFactory::RemoveDareDiri(int id) {
    if (const auto taken = TakeOut(_bombs, TryGetDareDiriWithId(id))) taken->DestroyModel();
    if (_mapData) std::erase_if(_mapData->DareDiriDataList, [id](const auto& record) { return record->Id == id; });
}

void DareDirisFactory::RemoveAllDareDiris() {
    for (const auto& bomb : std::exchange(_bombs, {})) bomb->DestroyModel();
}
