#include "level/pickups/LevelCurrencyModel.h"

#include "engine/scene/prefab.h"
#include "presentation/worldui/WorldUITrackingFactory.h"

CONTENT(LevelCurrencyModel, BASE(LevelGenericModel), _levelCurrencyUITracker)

void LevelCurrencyModel::ShowAmount(double amount) {
    _worldUITrackingFactory = object().scope().find<WorldUITrackingFactory>();
    if (_worldUITrackingFactory && _levelCurrencyUITracker && !_levelCurrencyView) {
        _levelCurrencyView = _worldUITrackingFactory->CreateWorldUITracking<ILevelCurrencyView>(
            _levelCurrencyUITracker.get(), TrackedState::Static);
        if (_levelCurrencyView) _levelCurrencyView->SetVisible(true);
    }
    if (_levelCurrencyView) _levelCurrencyView->SetAmount(amount);
}

void LevelCurrencyModel::UpdateAmount(double amount) {
    ShowAmount(amount);
    RunAnimationTrigger("Update");
}

void LevelCurrencyModel::RefreshWorldUIPosition() {
    if (_levelCurrencyView && _worldUITrackingFactory)
        _worldUITrackingFactory->ForceUpdatePosition(_levelCurrencyView->RectTransform());
}

void LevelCurrencyModel::OnDisable() {
    if (_levelCurrencyView && _worldUITrackingFactory)
        _worldUITrackingFactory->ReturnWorldUI(_levelCurrencyView->RectTransform());
    _levelCurrencyView = {};
    LevelGenericModel::OnDisable();
}
