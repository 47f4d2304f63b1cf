#include "level/buildings/IncomeGeneratorInstance.h"

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveMessages.h"
#include "core/time/GameStateMessages.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/ObstacleMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "presentation/api/CameraMessages.h"

using States = IncomeGeneratorStates;

IncomeGeneratorInstance::IncomeGeneratorInstance(const IncomeGeneratorGridObject& levelData,
                                                 const IncomeGeneratorSettings& settings, bool isStarterBuilding,
                                                 IncomeGeneratorFactory& factory, IncomeGeneratorModel* model)
    : Settings(settings),
      IsStarterBuilding(isStarterBuilding),
      Cards(settings, _levelData),
      Cycles(settings, factory.Settings(), _stateData),
      Upgrader(*this),
      _levelData(levelData),
      _factory(factory),
      _model(model) {
    on([this](const SystemsUpdatedEvent&) { RefreshGeneratorState(false); });
    on([this](const GameStateUpdatedEvent& change) {
        if (change.NewGameState == GameStateTypes::TimeSkipLerp)
            ApplyForcedIncomeCap(true);
        else if (change.PreviousGameState == GameStateTypes::TimeSkipLerp)
            ApplyForcedIncomeCap(false);
    });
    on([this](const ObstacleCompleteEvent& broken) {
        if (_stateData && _state == States::Locked && broken.idPos == IdPos()) {
            SetAvailableForUnlock(broken.PlayTransition);
        }
    });
    on([this](const GlobalActivationEvent&) { Unlock(false); });
}

std::string IncomeGeneratorInstance::BuildingDataID() const { return Settings.name(); }

IncomeGeneratorData& IncomeGeneratorInstance::Data(const char* operation) const {
    if (!_stateData) throw Error("IncomeGeneratorInstance.{}: _stateData is null.", operation);
    return *_stateData;
}

bool IncomeGeneratorInstance::ManuelGenerated() const {
    return _stateData && _stateData->ManuelGenerated && _state == States::ManualCollectable;
}

void IncomeGeneratorInstance::Init(const Saved<IncomeGeneratorData>& data) {
    _stateData = data;
    if (IsStarterBuilding) {
        if (data->LevelIndex < 0) {
            data->LevelIndex = 0;
            Cycles.BeginAnew();
        }
        SetGeneratorState(States::Automated, false);
    } else if (data->LevelIndex < 0) {
        // The game may have closed after the obstacle broke, but before the building was saved as available.
        if (data->ReadyToActivate || _factory.IsObstacleDestroyed(IdPos()))
            SetAvailableForUnlock(false);
        else
            SetGeneratorState(States::Locked, false);
    } else if (data->AssignedWorkerId == -1) {
        SetGeneratorState(data->ManuelGenerated ? States::ManualCollectable : States::Active, false);
    } else {
        SetGeneratorState(States::Automated, false);
    }
    publish(IncomeGeneratorLoadedEvent{this});
}

void IncomeGeneratorInstance::SetGeneratorState(States state, bool playTransition) {
    const States before = _state;
    if (state != before && playTransition) {
        publish(IncomeGeneratorStateChangedEvent{this, before, state});
        if (state == States::Available) {
            publish(CameraShakeEvent{.OverrideCameraShakeType = CameraShakeTypes::FactoryCleared});
        }
    }
    _state = state;
    RefreshGeneratorState(playTransition);
}

void IncomeGeneratorInstance::SetAvailableForUnlock(bool transition) {
    SetGeneratorState(States::Available, transition);
    _stateData->ReadyToActivate = true;
    publish(IncomeGeneratorActivatableEvent{this});
    publish(SaveGameEvent{.Source = "SetAvailableForUnlock"});
}

void IncomeGeneratorInstance::Unlock(bool playTransition) {
    if (_state != States::Available) return;
    Data("Unlock").LevelIndex = 0;
    Cycles.BeginAnew();
    SetGeneratorState(States::Active, playTransition);
    publish(IncomeGeneratorUnlockedEvent{this});
    publish(SaveGameEvent{.Source = "Unlock"});
}

void IncomeGeneratorInstance::LetAbilitiesRespond() {
    if (_stateData && std::exchange(_stateData->AbilitiesWait, false)) publish(IncomeGeneratorActivatedEvent{this});
}

void IncomeGeneratorInstance::Automate(bool forceLastPayout) {
    Data("Automate").AssignedWorkerId = 1;
    if (forceLastPayout) Cycles.BeginAnew();
    SetGeneratorState(States::Automated, true);
    // Collect a pending payout now. Otherwise the save would still mark it as uncollected, and the next start would pay
    // only that one cycle, however long the player was away.
    Tick(_timeService->NowTicks());
    publish(SaveGameEvent{.HasPlayed = true, .Source = "Automate"});
    publish(IncomeGeneratorAutomatedEvent{this});
}

double IncomeGeneratorInstance::GetCurrentIncomePerCycle(int level, bool excludeManual) const {
    if (!IsGeneratingIncome() || (excludeManual && _state != States::Automated)) return 0;
    return Cycles.GetIncome(level);
}

double IncomeGeneratorInstance::GetIncomePerSecond(bool excludeManual) const {
    return GetCurrentIncomePerCycle(LevelIndex(), excludeManual) / Cycles.GetSecondsPerCycle();
}

double IncomeGeneratorInstance::GetInitialIncomePerSecond() const {
    return GetCurrentIncomePerCycle(0) / Cycles.GetSecondsPerCycle();
}

double IncomeGeneratorInstance::GetPredictedIncome(int64_t nowTicks) const {
    return double(Cycles.CountUntil(nowTicks)) * GetCurrentIncomePerCycle(LevelIndex(), true) * Cycles.GetAverageCrit();
}

double IncomeGeneratorInstance::Tick(int64_t nowTicks) {
    if (!_stateData || _stateData->LevelIndex < 0) return 0;
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::BuildingIncome)) return 0;
    if (_model) ShowCycle(nowTicks);
    if (_state == States::ManualCollectable) return 0;
    const bool isDue = Cycles.CountUntil(nowTicks) >= 1;
    if (_state == States::Automated) {
        // If a payout was still uncollected when the building was automated, only that one cycle has been earned.
        const bool waited = std::exchange(_stateData->ManuelGenerated, false);
        if (!isDue) return 0;
        const IncomeCycles::Payout payout = waited ? Cycles.EarnOne() : Cycles.EarnUntil(nowTicks);
        Cycles.MarkAsPaid(nowTicks);
        PlayIncomeCrit(payout.crit);
        Pay(payout.amount, CollectionMethodTypes::FromBuilding_Automated);
        return payout.amount;
    }
    if (isDue) {
        _stateData->ManuelGenerated = true;
        SetGeneratorState(States::ManualCollectable, false);
        publish(IncomeGeneratorResourceReadyEvent{this});
    }
    return 0;
}

void IncomeGeneratorInstance::Pay(double amount, CollectionMethodTypes method, Vec3 from) {
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromIncomeGenerator,
                                     .ProductDetails = {.ProductRef = CurrencyAmounts(CurrencyTypes::Gold, amount)}});
    const bool byHand = method == CollectionMethodTypes::FromBuilding_Manual;
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gold,
                               .Amount = amount,
                               .ShowFlyout = byHand,
                               .Pos = from,
                               .ScreenSpace = byHand,
                               .CollectionMethod = method});
}

void IncomeGeneratorInstance::TryCollect(Vec3 collectedPosition) {
    if (!ManuelGenerated()) return;
    const IncomeCycles::Payout payout = Cycles.EarnOne();
    PlayIncomeCrit(payout.crit);
    OnManualCollected();
    // Update the state before paying, because listeners to the payment may save the game.
    _stateData->ManuelGenerated = false;
    Cycles.BeginAnew();
    SetGeneratorState(States::Active, false);
    Pay(payout.amount, CollectionMethodTypes::FromBuilding_Manual, collectedPosition);
}

void IncomeGeneratorInstance::Connect(IIncomeGeneratorView& view) {
    view.SetOnClaimedCallback(callback(&IncomeGeneratorInstance::TryCollect));
    view.SetOnUpgradeCallback(callback([this](int levels, Vec3 from) { Upgrader.TryPurchaseUpgrade(levels, from); }));
    view.SetOnUpgradeFailCallback(callback([this] { Upgrader.OnPurchaseUpgradeFailed(); }));
}

void IncomeGeneratorInstance::RefreshGeneratorState(bool playTransition) {
    if (!_model) return;
    const bool unlocked = _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::BuildingIncome);
    _model->SetUiState(_state, playTransition, unlocked);
    RefreshVisuals();
}

void IncomeGeneratorInstance::RefreshVisuals() {
    IIncomeGeneratorView* view = _model ? _model->IncomeGeneratorUi() : nullptr;
    if (!view || !_stateData) return;
    try {
        view->Refresh(*this, _playerCurrencies->GetCurrency(CurrencyTypes::Gold),
                      _playerCurrencies->IsFreePurchaseModeActive(), Cycles.GetBoost());
    } catch (const std::exception& error) {  // an error in the view must not prevent a payout
        logException(error, "IncomeGeneratorInstance");
    }
}

void IncomeGeneratorInstance::ShowCycle(int64_t nowTicks) {
    IIncomeGeneratorView* view = _model->IncomeGeneratorUi();
    if (!view) return;
    const bool capped = _forcedIncomeCapped > 0 || Cycles.AreTooFastToBeSeen();
    view->SetIncomeFillCapped(capped);
    if (!capped) view->SetIncomeFill(Cycles.GetProgressToNextPayout(nowTicks));
}

void IncomeGeneratorInstance::PlayIncomeCrit(double value) {
    IIncomeGeneratorView* view = _model ? _model->IncomeGeneratorUi() : nullptr;
    if (!view) return;
    if (value <= 0) return view->HideIncomeCrit();
    view->PlayIncomeCrit(value);
    publish(IncomeGeneratorIncomeCritEvent());
}

void IncomeGeneratorInstance::ApplyForcedIncomeCap(bool state) {
    if (state) {
        ++_forcedIncomeCapped;
    } else if (_forcedIncomeCapped > 0) {
        --_forcedIncomeCapped;
    } else {
        logError(
            "[IncomeGeneratorInstance] Attempting to pop a forced income cap counter for {} but the stack is "
            "already empty",
            IdPos().ToString());
    }
}

Vec3 IncomeGeneratorInstance::ModelWorldPosition() const { return _model ? _model->object().position() : Vec3(); }
