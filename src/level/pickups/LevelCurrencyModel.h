#pragma once
#include "level/api/LevelViews.h"
#include "level/pickups/LevelGenericModel.h"

class CreateWorldUITracker;
class WorldUITrackingFactory;

// Shows currency on the ground, with its amount floating over it.
class LevelCurrencyModel : public LevelGenericModel {
public:
    void ShowAmount(double amount);
    void UpdateAmount(double amount);  // Call this when more currency was added to the pile.
    void RefreshWorldUIPosition() override;

protected:
    void OnDisable() override;

    Ref<CreateWorldUITracker> _levelCurrencyUITracker;

private:
    Ref<WorldUITrackingFactory> _worldUITrackingFactory;  // null where there is no interface
    Ref<ILevelCurrencyView> _levelCurrencyView;
};
