#include "ads/api/IIncomeBoostsService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/buildings/IncomeGeneratorSettings.h"

// What a generator tells its view.

void IncomeGeneratorInstance::Connect(IIncomeGeneratorView& view) {
    view.SetOnClaimedCallback(callback(&IncomeGeneratorInstance::TryCollect));
    view.SetOnUpgradeCallback(callback(&IncomeGeneratorInstance::TryPurchaseUpgrade));
    view.SetOnUpgradeFailCallback(callback(&IncomeGeneratorInstance::OnPurchaseUpgradeFailed));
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
                      _playerCurrencies->IsFreePurchaseModeActive(),
                      _incomeBoostsService->GetIncomeBoostMultiplier(IncomeBoostTypes::WatchAd_FactoryIncomeBoost));
    } catch (const std::exception& error) {  // a broken view must not cost a payout
        logException(error, "IncomeGeneratorInstance");
    }
}

void IncomeGeneratorInstance::ShowCycle(int64_t nowTicks) {
    IIncomeGeneratorView* view = _model->IncomeGeneratorUi();
    if (!view) return;
    const bool capped = _forcedIncomeCapped > 0 || GetSecondsPerCycle() <= _factory.Settings().MinSecondsPerIncomeCycle;
    view->SetIncomeFillCapped(capped);
    if (!capped) view->SetIncomeFill(GetProgressToNextPayout(nowTicks));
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
