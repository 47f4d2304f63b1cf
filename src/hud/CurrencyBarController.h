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

// Shows the counters of gold, elixir, gems and syrup at the top. The bar keeps a reserve for each currency: the amount
// that the player already owns, but is to see only when a reward presentation lets it fly in.
class CurrencyBarController : public Component {
public:
    void SetTotalCurrencyValue(CurrencyTypes type, double amount, bool skipTween = false);
    void SetReserveCurrencyAmount(CurrencyTypes type, double amount);  // Adds to the reserve of the currency.
    void ReserveAllCurrencyAmount();                                   // Empties all reserves.
    // Lets currency fly in from a point of the screen. The caller then sets the new balance with SetTotalCurrencyValue.
    void GrantUICurrency(CurrencyTypes type, double amount, bool showFlyout, Vec2 screenPoint, bool useReserveAmount);
    Task<> ToggleCurrencyBar(CurrencyTypes type, bool on, float delay);
    Task<> ResetFlyouts();  // Waits 0.1 s, then hides all rising amounts and the effects of arrivals.

    void UI_OpenStoreElixirSection();
    void UI_OpenStoreGemsSection();

protected:
    void Awake() override;

    Ref<UICounter> goldCounter, potionCounter, syrupCounter, gemCounter;
    Ref<SceneObject> roomInEvents;                     // a gap beside the counters for an event's remaining time
    std::vector<Ref<SceneObject>> counterGoToButtons;  // the counters' buttons to the shop, hidden while it is locked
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
