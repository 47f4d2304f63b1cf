#pragma once
#include "core/save/data/IncomeGeneratorData.h"
#include "engine/base/scope.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/ObstacleGridObject.h"
#include "level/buildings/IncomeCycles.h"
#include "level/buildings/IncomeGeneratorCards.h"
#include "level/buildings/IncomeUpgrades.h"

class IIncomeGeneratorView;
class ITimeService;
class IncomeGeneratorFactory;
class IncomeGeneratorModel;
class PlayerCurrencies;
class SystemUnlockingService;
enum class CollectionMethodTypes;
struct IncomeGeneratorSettings;

// A building that earns gold in cycles. It stands under an obstacle; when that breaks, the player activates it, and
// then collects the gold of each cycle by a tap until a card automates it. The starter building always works by itself.
class IncomeGeneratorInstance : public Living {
public:
    IncomeGeneratorInstance(const IncomeGeneratorGridObject& levelData, const IncomeGeneratorSettings& settings,
                            bool isStarterBuilding, IncomeGeneratorFactory& factory,
                            IncomeGeneratorModel* model);  // null when nobody sees it
    ~IncomeGeneratorInstance() override { end(); }

    const IncomeGeneratorSettings& Settings;
    const bool IsStarterBuilding;
    const IncomeGeneratorCards Cards;
    IncomeCycles Cycles;
    IncomeUpgrades Upgrades;
    GridVector IdPos() const { return IsStarterBuilding ? IncomeGeneratorData::StarterIdPos : _levelData.IdPos; }
    const std::vector<GridVector>& OccupyingGridPositions() const { return _levelData.GetOccupyingGridPositions(); }
    const IncomeGeneratorGridObject& LevelData() const { return _levelData; }
    std::string BuildingDataID() const;

    // Its state, which the save keeps.
    void Init(const Saved<IncomeGeneratorData>& data);
    const Saved<IncomeGeneratorData>& GetStateData() const { return _stateData; }
    IncomeGeneratorStates GeneratorState() const { return _state; }
    int LevelIndex() const { return _stateData ? _stateData->LevelIndex : 0; }
    bool IsActivated() const { return !_stateData || _stateData->LevelIndex >= 0; }
    bool ReadyForActivation() const { return _stateData && _stateData->ReadyToActivate; }
    bool ManuelGenerated() const;  // a payout waits to be collected
    bool IsGeneratingIncome() const { return _state >= IncomeGeneratorStates::Active; }

    // What the player does.
    void Unlock(bool playTransition);         // activates it, once it is available
    void LetAbilitiesRespond();               // to that, if they have not yet
    void TryCollect(Vec3 collectedPosition);  // a waiting payout; the gold flies from there
    Event<> OnManualCollected;
    void Automate(bool forceLastPayout);  // from now on it pays by itself; the running cycle goes on, or begins anew

    // Income. Without manual ones, it counts only what comes by itself.
    double GetCurrentIncomePerCycle(int level, bool excludeManual = false) const;
    double GetIncomePerSecond(bool excludeManual) const;
    double GetInitialIncomePerSecond() const;
    double GetPredictedIncome(int64_t nowTicks) const;  // what it would pay now by itself

    double Tick(int64_t nowTicks);  // pays what is due, and returns it

    // Its view.
    IncomeGeneratorModel* Model() const { return _model.get(); }
    Vec3 ModelWorldPosition() const;  // the origin without one
    void Connect(IIncomeGeneratorView& view);
    void RefreshGeneratorState(bool playTransition);
    void RefreshVisuals();

private:
    IncomeGeneratorData& Data(const char* operation) const;
    void SetGeneratorState(IncomeGeneratorStates state, bool playTransition);
    void SetAvailableForUnlock(bool transition);
    void Pay(double amount, CollectionMethodTypes method, Vec3 from = {});
    void PlayIncomeCrit(double value);
    void ShowCycle(int64_t nowTicks);
    void ApplyForcedIncomeCap(bool state);

    const IncomeGeneratorGridObject _levelData;
    IncomeGeneratorFactory& _factory;
    Ref<IncomeGeneratorModel> _model;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<ITimeService> _timeService;
    Saved<IncomeGeneratorData> _stateData;
    IncomeGeneratorStates _state = IncomeGeneratorStates::Locked;
    int _forcedIncomeCapped = 0;  // time skips that are being shown
};
