#pragma once
#include "core/save/data/IncomeGeneratorData.h"
#include "engine/base/scope.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/ObstacleGridObject.h"
#include "level/buildings/IncomeCycles.h"
#include "level/buildings/IncomeGeneratorCards.h"
#include "level/buildings/IncomeGeneratorUpgrader.h"

class IIncomeGeneratorView;
class ITimeService;
class IncomeGeneratorFactory;
class IncomeGeneratorModel;
class PlayerCurrencies;
class SystemUnlockingService;
enum class CollectionMethodTypes;
struct IncomeGeneratorSettings;

// A building that earns gold in cycles. It is covered by an obstacle at first. Once the obstacle is broken, the player
// can activate the building, and then taps to collect the gold of each cycle. After it has been automated with a card,
// it pays automatically. The starter building is automated from the start.
class IncomeGeneratorInstance : public LivingObject {
public:
    IncomeGeneratorInstance(const IncomeGeneratorGridObject& levelData, const IncomeGeneratorSettings& settings,
                            bool isStarterBuilding, IncomeGeneratorFactory& factory,
                            IncomeGeneratorModel* model);  // `model` is null if the building is not shown.
    ~IncomeGeneratorInstance() override { end(); }

    const IncomeGeneratorSettings& Settings;
    const bool IsStarterBuilding;
    const IncomeGeneratorCards Cards;
    IncomeCycles Cycles;
    IncomeGeneratorUpgrader Upgrader;
    GridVector IdPos() const { return IsStarterBuilding ? IncomeGeneratorData::StarterIdPos : _levelData.IdPos; }
    const std::vector<GridVector>& OccupyingGridPositions() const { return _levelData.GetOccupyingGridPositions(); }
    const IncomeGeneratorGridObject& LevelData() const { return _levelData; }
    std::string BuildingDataID() const;

    // These functions load and query the building's state.

    void Init(const Saved<IncomeGeneratorData>& data);
    const Saved<IncomeGeneratorData>& GetStateData() const { return _stateData; }
    IncomeGeneratorStates GeneratorState() const { return _state; }
    int LevelIndex() const { return _stateData ? _stateData->LevelIndex : 0; }
    bool IsActivated() const { return !_stateData || _stateData->LevelIndex >= 0; }
    bool ReadyForActivation() const { return _stateData && _stateData->ReadyToActivate; }
    bool ManuelGenerated() const;  // Returns whether a payout is ready to be collected.
    bool IsGeneratingIncome() const { return _state >= IncomeGeneratorStates::Active; }

    // These functions activate the building, collect its gold and automate it.

    void Unlock(bool playTransition);         // Activates the building if it is available.
    void LetAbilitiesRespond();               // Publishes IncomeGeneratorActivatedEvent if it is pending.
    void TryCollect(Vec3 collectedPosition);  // Collects a ready payout. The gold flies from this screen position.
    Event<> OnManualCollected;
    // Makes the building pay automatically. `forceLastPayout` sets LastPayoutTicks to now, which restarts the income
    // cycle.
    void Automate(bool forceLastPayout);

    // With `excludeManual`, returns 0 unless the building is automated.
    double GetCurrentIncomePerCycle(int level, bool excludeManual = false) const;
    double GetIncomePerSecond(bool excludeManual) const;
    double GetInitialIncomePerSecond() const;
    // Returns the gold that the building is expected to pay automatically at `nowTicks`, including average crits.
    double GetPredictedIncome(int64_t nowTicks) const;

    // Updates the building's cycle. Returns the gold that was paid automatically.
    double Tick(int64_t nowTicks);

    // These functions handle the building's model and its floating view.

    IncomeGeneratorModel* Model() const { return _model.get(); }
    Vec3 ModelWorldPosition() const;  // Returns the origin if the building has no model.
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
    int _forcedIncomeCapped = 0;  // number of time skips currently being animated
};
