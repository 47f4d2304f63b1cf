#pragma once
#include <memory>

#include "core/save/data/IncomeGeneratorData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "rewards/api/IBuildingCardUsage.h"

class ConfigService;
class ITimeService;
class SceneObject;
struct AllIncomeGeneratorSettings;
struct IncomeGeneratorGridObject;
struct IncomeGeneratorSettings;
struct ObstacleSetData;
struct TriggerTimeSkipEvent;

// Owns the level's income buildings: creates them, restores their saved state and updates them every frame. Sorts them
// by upgrade level, highest first, when their state is restored and whenever a building is activated.
class IncomeGeneratorFactory : public LivingObject,
                               public IIncomeGeneratorInfoProvider,
                               public IIncomeGeneratorUnlockInfoProvider,
                               public IBuildingCardUsage {
public:
    IncomeGeneratorFactory();
    ~IncomeGeneratorFactory() override;

    // Returns null and logs an error if the campaign has no such building. `object` is the building's scene object.
    // `visualAddress` is used only if the object has an IncomeGeneratorModel.
    IncomeGeneratorInstance* CreateInstance(const IncomeGeneratorGridObject& levelData, SceneObject* object = nullptr,
                                            const std::string& visualAddress = "");
    IncomeGeneratorInstance& InitStartingBuilding(SceneObject* object = nullptr, const std::string& visualAddress = "");
    const AllIncomeGeneratorSettings& Settings() const { return *_allIncomeGeneratorSettings; }

    int TotalIncomeGenerators() const { return int(_incomeGenerators.size()); }
    IncomeGeneratorInstance& operator[](int index) const { return *_incomeGenerators[index]; }
    IncomeGeneratorInstance* StarterBuilding() const;
    IncomeGeneratorInstance* TryGetInstanceWithID(GridVector idPos) const override;
    void LetAbilitiesRespond();  // Publishes the pending IncomeGeneratorActivatedEvents.
    // Waits until at least one building is active, then returns the cell of the one that is furthest into the level.
    Task<GridVector> FurthestActiveIncomeGenerator();
    // Returns the cells of all buildings that are still covered by an obstacle.
    std::vector<GridVector> GetUnlockablePositions() const;
    bool CanUnlockGateAtDistance(int zPosition) const override;
    int GetNumUnlockedIncomeGenerators() const override;
    bool HasCardActive(std::string_view cardID) const override;
    bool HasCardRequiredForGenerator(std::string_view cardID) const override;
    bool IsObstacleDestroyed(GridVector idPos) const;

    double CurrentTotalIncomePerSecond() const override { return _currentTotalIncomePerSecond; }
    double TotalIncomeEarnedLastCycle() const override { return _totalIncomeEarnedLastCycle; }
    int64_t PaidUntil() const override;
    double GetPredictedIncome(int64_t nowTimeTicks) const;
    int64_t LastStarterFactoryPayoutTicks() const;
    double MostExpensiveCostToNextMilestone() const;

private:
    IncomeGeneratorInstance& Add(const IncomeGeneratorGridObject& levelData, const IncomeGeneratorSettings& settings,
                                 bool isStarterBuilding, SceneObject* object, const std::string& visualAddress);
    void RegisterStateData();
    Saved<IncomeGeneratorData> FindOrAddStateData(GridVector idPos, bool firstVisit);
    void UpdateIncomeGenerators();
    void TimeSkip(const TriggerTimeSkipEvent& skip);
    void RefreshIncomeGeneratorList();
    void RefreshTotalIncomePerSecond();
    void RefreshWorldspaceUiStats();

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<Scope> _scope;
    std::unique_ptr<AllIncomeGeneratorSettings> _defaultSettings;  // fallback if the campaign has no settings
    std::unique_ptr<IncomeGeneratorSettings> _defaultStarter;
    const AllIncomeGeneratorSettings* _allIncomeGeneratorSettings;
    std::vector<std::unique_ptr<IncomeGeneratorInstance>> _incomeGenerators;
    Saved<AllIncomeGeneratorData> _incomeGeneratorSaveData;
    Saved<ObstacleSetData> _obstacleSetData;
    double _currentTotalIncomePerSecond = 0, _totalIncomeEarnedLastCycle = 0;
};
