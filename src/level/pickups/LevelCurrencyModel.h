#pragma once
#include "level/api/LevelViews.h"
#include "level/pickups/LevelGenericModel.h"

class CreateWorldUITracker;
class WorldUITrackingFactory;

// Shows currency on the ground, with its amount floating above.
class LevelCurrencyModel : public LevelGenericModel {
public:
    void ShowAmount(double amount);
    void UpdateAmount(double amount);  // Call this after adding currency to the pile.
    void RefreshWorldUIPosition() override;

protected:
    void OnDisable() override;

    Ref<CreateWorldUITracker> _levelCurrencyUITracker;

private:
    Ref<WorldUITrackingFactory> _worldUITrackingFactory;  // null in scenes without UI
    Ref<ILevelCurrencyView> _levelCurrencyView;
};
