#include "level/buildings/IncomeGeneratorFactory.h"

#include <algorithm>

#include "ads/api/IIncomeBoostsService.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/time/ITimeService.h"
#include "core/time/TimeMessages.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "rewards/api/StatMessages.h"

IncomeGeneratorFactory::IncomeGeneratorFactory()
    : _defaultSettings(std::make_unique<AllIncomeGeneratorSettings>()),
      _defaultStarter(std::make_unique<IncomeGeneratorSettings>()) {
    _allIncomeGeneratorSettings = _configService->GetDynamicConfig<AllIncomeGeneratorSettings>();
    if (!_allIncomeGeneratorSettings) {
        logError("The campaign has no AllIncomeGeneratorSettings");
        _allIncomeGeneratorSettings = _defaultSettings.get();
    }
    on(&IncomeGeneratorFactory::TimeSkip);
    on([this](const GetSaveDataEvent& sections) {
        _incomeGeneratorSaveData = sections.GetSaveData<AllIncomeGeneratorData>();
        _obstacleSetData = sections.GetSaveData<ObstacleSetData>();
    });
    on([this](const SaveDataLoadedEvent&) { RegisterStateData(); });
}

IncomeGeneratorFactory::~IncomeGeneratorFactory() = default;

IncomeGeneratorInstance* IncomeGeneratorFactory::CreateInstance(const IncomeGeneratorGridObject& levelData,
                                                                SceneObject* object, const std::string& visualAddress) {
    const std::string& address = levelData.IncomeGeneratorSettingsAddress;
    const IncomeGeneratorSettings* settings = _allIncomeGeneratorSettings->TryGetGenerator(address);
    if (settings) return &Add(levelData, *settings, false, object, visualAddress);
    logError("Factory at {} Settings could not be found {}", levelData.IdPos.ToString(), address);
    return nullptr;
}

IncomeGeneratorInstance& IncomeGeneratorFactory::InitStartingBuilding(SceneObject* object,
                                                                      const std::string& visualAddress) {
    const IncomeGeneratorSettings* settings = _allIncomeGeneratorSettings->StartingGenerator();
    if (!settings) logError("The campaign has no startingGeneratorSettings");
    return Add({}, settings ? *settings : *_defaultStarter, true, object, visualAddress);
}

IncomeGeneratorInstance& IncomeGeneratorFactory::Add(const IncomeGeneratorGridObject& levelData,
                                                     const IncomeGeneratorSettings& settings, bool isStarterBuilding,
                                                     SceneObject* object, const std::string& visualAddress) {
    auto* model = object ? object->get<IncomeGeneratorModel>() : nullptr;
    const Scope::Injecting here(*_scope);
    auto& generator = *_incomeGenerators.emplace_back(
        std::make_unique<IncomeGeneratorInstance>(levelData, settings, isStarterBuilding, *this, model));
    if (model) model->SpawnVisualElement(generator, visualAddress);
    return generator;
}

void IncomeGeneratorFactory::RegisterStateData() {
    if (!_incomeGeneratorSaveData) {
        throw Error("_incomeGeneratorSaveData is not a List, _incomeGeneratorSaveData must send this Type");
    }
    const bool firstVisit = _incomeGeneratorSaveData->IncomeGeneratorDataList.empty();
    for (const auto& generator : _incomeGenerators) {
        generator->Init(FindOrAddStateData(generator->IdPos(), firstVisit));
    }
    RefreshIncomeGeneratorList();

    on([this](const IncomeGeneratorUnlockedEvent&) { RefreshIncomeGeneratorList(); });
    on([this](const IncomeGeneratorUpgradedEvent&) { RefreshTotalIncomePerSecond(); });
    on([this](const IncomeGeneratorAutomatedEvent&) { RefreshTotalIncomePerSecond(); });
    on([this](const IncomeBoostActivatedEvent&) { RefreshTotalIncomePerSecond(); });
    on([this](const IncomeBoostDeactivatedEvent&) { RefreshTotalIncomePerSecond(); });
    on([this](const CardUpgradedEvent&) { RefreshTotalIncomePerSecond(); });
    on([this](const CardStatesUpdatedEvent&) { RefreshTotalIncomePerSecond(); });
    on([this](const StatsUpdatedEvent&) { RefreshTotalIncomePerSecond(); });
    publish(GetIncomeGeneratorInfoProviderEvent{this});
    on([this](const CurrencyUpdatedEvent&) { RefreshWorldspaceUiStats(); });
    on([this](const StatsUpdatedEvent&) { RefreshWorldspaceUiStats(); });
    on([this](const IncomeGeneratorUpgradedEvent&) { RefreshWorldspaceUiStats(); });
    on([this](const IncomeBoostActivatedEvent&) { RefreshWorldspaceUiStats(); });
    on([this](const IncomeBoostDeactivatedEvent&) { RefreshWorldspaceUiStats(); });
    on(_timeService->OnUpdate, &IncomeGeneratorFactory::UpdateIncomeGenerators);
}

Saved<IncomeGeneratorData> IncomeGeneratorFactory::FindOrAddStateData(GridVector idPos, bool firstVisit) {
    auto& entries = _incomeGeneratorSaveData->IncomeGeneratorDataList;
    for (const auto& entry : entries) {
        if (entry->IdPos == idPos) return entry;
    }
    if (!firstVisit) logError("Exising stateData for level but none for building at position {}", idPos.ToString());
    return entries.emplace_back(IncomeGeneratorData{.IdPos = idPos});
}

void IncomeGeneratorFactory::UpdateIncomeGenerators() {
    _totalIncomeEarnedLastCycle = 0;
    for (size_t i = 0; i < _incomeGenerators.size(); ++i) {
        _totalIncomeEarnedLastCycle += _incomeGenerators[i]->Tick(_timeService->NowTicks());
    }
}

// Pays the income for the skipped time. After an absence, SecondsToSkip is 0, because the clock itself has moved on.
void IncomeGeneratorFactory::TimeSkip(const TriggerTimeSkipEvent& skip) {
    for (const auto& generator : _incomeGenerators) generator->Cycles.Skip(SecondsToTicks(skip.SecondsToSkip));
    UpdateIncomeGenerators();
}

void IncomeGeneratorFactory::RefreshIncomeGeneratorList() {
    std::ranges::sort(_incomeGenerators, [](const auto& a, const auto& b) {
        return a->LevelIndex() != b->LevelIndex() ? a->LevelIndex() > b->LevelIndex() : a->IdPos() < b->IdPos();
    });
    RefreshTotalIncomePerSecond();
}

void IncomeGeneratorFactory::RefreshTotalIncomePerSecond() {
    _currentTotalIncomePerSecond = 0;
    for (const auto& generator : _incomeGenerators) _currentTotalIncomePerSecond += generator->GetIncomePerSecond(true);
    publish(TotalIncomePerSecondRefreshedEvent{_currentTotalIncomePerSecond});
}

void IncomeGeneratorFactory::RefreshWorldspaceUiStats() {
    for (const auto& generator : _incomeGenerators) generator->RefreshVisuals();
}

template <class Test>
static IncomeGeneratorInstance* firstOf(const std::vector<std::unique_ptr<IncomeGeneratorInstance>>& all, Test test) {
    const auto found = std::ranges::find_if(all, [&](const auto& generator) { return test(*generator); });
    return found == all.end() ? nullptr : found->get();
}

IncomeGeneratorInstance* IncomeGeneratorFactory::StarterBuilding() const {
    return firstOf(_incomeGenerators, [](const auto& generator) { return generator.IsStarterBuilding; });
}

IncomeGeneratorInstance* IncomeGeneratorFactory::TryGetInstanceWithID(GridVector idPos) const {
    return firstOf(_incomeGenerators, [idPos](const auto& generator) { return generator.IdPos() == idPos; });
}

static bool listsCard(const IncomeGeneratorInstance& generator, std::string_view cardID) {
    return std::ranges::any_of(generator.Settings.CardDirectIncomeMultipliers,
                               [cardID](const auto& card) { return card.name() == cardID; });
}

bool IncomeGeneratorFactory::HasCardActive(std::string_view cardID) const {
    return firstOf(_incomeGenerators, [cardID](const auto& generator) {
        return generator.IsGeneratingIncome() && listsCard(generator, cardID);
    });
}

bool IncomeGeneratorFactory::HasCardRequiredForGenerator(std::string_view cardID) const {
    return firstOf(_incomeGenerators, [cardID](const auto& generator) { return listsCard(generator, cardID); });
}

bool IncomeGeneratorFactory::CanUnlockGateAtDistance(int zPosition) const {
    return !firstOf(_incomeGenerators, [zPosition](const auto& generator) {
        return generator.IdPos().z <= zPosition && !generator.IsActivated();
    });
}

int IncomeGeneratorFactory::GetNumUnlockedIncomeGenerators() const {
    return int(
        std::ranges::count_if(_incomeGenerators, [](const auto& generator) { return generator->IsActivated(); }));
}

void IncomeGeneratorFactory::LetAbilitiesRespond() {
    for (const auto& generator : _incomeGenerators) generator->LetAbilitiesRespond();
}

Task<GridVector> IncomeGeneratorFactory::FurthestActiveIncomeGenerator() {
    const IncomeGeneratorInstance* furthest = nullptr;
    while (!furthest) {
        co_await nextFrame();
        for (const auto& generator : _incomeGenerators) {
            if (!generator->IsGeneratingIncome()) continue;
            if (!furthest || generator->IdPos().z > furthest->IdPos().z) furthest = generator.get();
        }
    }
    co_return furthest->IdPos();
}

std::vector<GridVector> IncomeGeneratorFactory::GetUnlockablePositions() const {
    std::vector<GridVector> positions;
    for (const auto& generator : _incomeGenerators) {
        if (generator->IsStarterBuilding || generator->ReadyForActivation()) continue;
        const std::vector<GridVector>& cells = generator->OccupyingGridPositions();
        positions.insert(positions.end(), cells.begin(), cells.end());
    }
    return positions;
}

bool IncomeGeneratorFactory::IsObstacleDestroyed(GridVector idPos) const {
    return _obstacleSetData &&
           std::ranges::find(_obstacleSetData->DestroyedObstacles, idPos) != _obstacleSetData->DestroyedObstacles.end();
}

double IncomeGeneratorFactory::GetPredictedIncome(int64_t nowTimeTicks) const {
    double income = 0;
    for (const auto& generator : _incomeGenerators) income += generator->GetPredictedIncome(nowTimeTicks);
    return income;
}

int64_t IncomeGeneratorFactory::PaidUntil() const {
    int64_t paidUntil = INT64_MAX;
    for (const auto& generator : _incomeGenerators) {
        if (generator->GeneratorState() == IncomeGeneratorStates::Automated)
            paidUntil = std::min(paidUntil, generator->Cycles.PaidUntil());
    }
    return paidUntil;
}

int64_t IncomeGeneratorFactory::LastStarterFactoryPayoutTicks() const {
    const IncomeGeneratorInstance* starter = StarterBuilding();
    if (!starter || !starter->GetStateData()) throw Error("The level has no starter building");
    return starter->Cycles.PaidUntil();
}

double IncomeGeneratorFactory::MostExpensiveCostToNextMilestone() const {
    double most = 0;
    for (const auto& generator : _incomeGenerators) {
        if (generator->IsGeneratingIncome()) most = std::max(most, generator->Upgrader.GetCostForMilestoneUpgrade());
    }
    return most;
}
