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

// A building that earns gold in cycles. At first an obstacle covers the building. When the obstacle is gone, the player
// activates the building, and then collects the gold of each cycle by a tap. Once a card automates the building, it
// pays by itself. The starter building always does.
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

    // These functions give access to the saved state.

    void Init(const Saved<IncomeGeneratorData>& data);
    const Saved<IncomeGeneratorData>& GetStateData() const { return _stateData; }
    IncomeGeneratorStates GeneratorState() const { return _state; }
    int LevelIndex() const { return _stateData ? _stateData->LevelIndex : 0; }
    bool IsActivated() const { return !_stateData || _stateData->LevelIndex >= 0; }
    bool ReadyForActivation() const { return _stateData && _stateData->ReadyToActivate; }
    bool ManuelGenerated() const;  // Tells whether a payout waits to be collected.
    bool IsGeneratingIncome() const { return _state >= IncomeGeneratorStates::Active; }

    // These functions carry out the player's actions.

    void Unlock(bool playTransition);         // Activates the building, if it is available.
    void LetAbilitiesRespond();               // Tells abilities of the activation, if they have not heard of it yet.
    void TryCollect(Vec3 collectedPosition);  // Collects a waiting payout. The gold flies from this place.
    Event<> OnManualCollected;
    // Lets the building pay by itself. With `forceLastPayout`, its cycle begins anew.
    void Automate(bool forceLastPayout);

    // With `excludeManual`, the income of a building whose gold has to be collected by taps is 0.
    double GetCurrentIncomePerCycle(int level, bool excludeManual = false) const;
    double GetIncomePerSecond(bool excludeManual) const;
    double GetInitialIncomePerSecond() const;
    // Returns the gold that the building would pay by itself at `nowTicks`, on average.
    double GetPredictedIncome(int64_t nowTicks) const;

    double Tick(int64_t nowTicks);  // Pays the gold that is due, and returns its amount.

    // These functions handle the view of the building.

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
    int _forcedIncomeCapped = 0;  // the number of time skips that are being shown
};
