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

// Makes the level's buildings that earn gold, gives them their saved states, and lets them work in each frame. At the
// level's start, and when a building is activated, the buildings are sorted by their own levels, the highest first.
class IncomeGeneratorFactory : public LivingObject,
                               public IIncomeGeneratorInfoProvider,
                               public IIncomeGeneratorUnlockInfoProvider,
                               public IBuildingCardUsage {
public:
    IncomeGeneratorFactory();
    ~IncomeGeneratorFactory() override;

    // Returns null, and writes to the log, if the campaign has no such building. `object` is the building's scene
    // object. If it has an IncomeGeneratorModel, that model shows the visual.
    IncomeGeneratorInstance* CreateInstance(const IncomeGeneratorGridObject& levelData, SceneObject* object = nullptr,
                                            const std::string& visualAddress = "");
    IncomeGeneratorInstance& InitStartingBuilding(SceneObject* object = nullptr, const std::string& visualAddress = "");
    const AllIncomeGeneratorSettings& Settings() const { return *_allIncomeGeneratorSettings; }

    int TotalIncomeGenerators() const { return int(_incomeGenerators.size()); }
    IncomeGeneratorInstance& operator[](int index) const { return *_incomeGenerators[index]; }
    IncomeGeneratorInstance* StarterBuilding() const;
    IncomeGeneratorInstance* TryGetInstanceWithID(GridVector idPos) const override;
    void LetAbilitiesRespond();  // Tells abilities of activations that they have not heard of yet.
    Task<GridVector> FurthestActiveIncomeGenerator();  // Waits until a building works, and returns the furthest one.
    // Returns the cells of buildings that an obstacle still covers.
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
    std::unique_ptr<AllIncomeGeneratorSettings> _defaultSettings;  // used if the content has no settings
    std::unique_ptr<IncomeGeneratorSettings> _defaultStarter;
    const AllIncomeGeneratorSettings* _allIncomeGeneratorSettings;
    std::vector<std::unique_ptr<IncomeGeneratorInstance>> _incomeGenerators;
    Saved<AllIncomeGeneratorData> _incomeGeneratorSaveData;
    Saved<ObstacleSetData> _obstacleSetData;
    double _currentTotalIncomePerSecond = 0, _totalIncomeEarnedLastCycle = 0;
};
