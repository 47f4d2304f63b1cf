#pragma once
#include <map>

#include "core/types/CurrencyTypes.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class ActiveCampaign;
class Canvas;
class UICounter;
struct GameStateUpdatedEvent;

// The bar at the top with the gold, elixir, gem and syrup counters. Each currency has a reserve: an amount that the
// player already owns, but that the counter leaves out until the reward is presented.
class CurrencyBarController : public Component {
public:
    void SetTotalCurrencyValue(CurrencyTypes type, double amount, bool skipTween = false);
    void SetReserveCurrencyAmount(CurrencyTypes type, double amount);  // Adds `amount` to the currency's reserve.
    void ReserveAllCurrencyAmount();                                   // Clears all reserves.
    // Shows currency that the player has received. `useReserveAmount` takes the amount out of the reserve, and
    // `showFlyout` flies icons in from `screenPoint`. The caller must then pass the new balance to
    // SetTotalCurrencyValue.
    void GrantUICurrency(CurrencyTypes type, double amount, bool showFlyout, Vec2 screenPoint, bool useReserveAmount);
    Task<> ToggleCurrencyBar(CurrencyTypes type, bool on, float delay);
    Task<> ResetFlyouts();  // Waits 0.1 s, then removes the floating amounts and the counters' particle effects.

    void UI_OpenStoreElixirSection();
    void UI_OpenStoreGemsSection();

protected:
    void Awake() override;

    Ref<UICounter> goldCounter, potionCounter, syrupCounter, gemCounter;
    Ref<SceneObject> roomInEvents;                     // spacer for the event timer, active only in events
    std::vector<Ref<SceneObject>> counterGoToButtons;  // the shop buttons on the counters
    bool updateGoToButtons = true;
    Ref<Canvas> canvas;

private:
    void BindCounters();
    void ShowSyrup();
    void UpdateGoToButtons();
    Task<> ShowWithoutReserve(CurrencyTypes type);
    void LiftAbovePopups(const GameStateUpdatedEvent& change);

    struct Entry {
        Ref<UICounter> counter;
        double balance = 0, reserve = 0;
    };
    std::map<CurrencyTypes, Entry> _currencies;
    bool _goToButtonsUnLocked = false, _goToButtonsDisabled = false, _areWumblesUnlocked = false;
    Inject<ActiveCampaign> _activeCampaign;
};
