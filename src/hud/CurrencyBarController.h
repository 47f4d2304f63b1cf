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

// The counters of gold, elixir, gems and syrup at the top. It knows what the player already owns but is not to see yet,
// because a reward presentation will let it fly in: the reserves.
class CurrencyBarController : public Component {
public:
    void SetTotalCurrencyValue(CurrencyTypes type, double amount, bool skipTween = false);
    void SetReserveCurrencyAmount(CurrencyTypes type, double amount);  // on top of what is held back already
    void ReserveAllCurrencyAmount();                                   // releases all: nothing is held back any more
    // Currency flies in from a point of the screen. The owner then gives the balance.
    void GrantUICurrency(CurrencyTypes type, double amount, bool showFlyout, Vec2 screenPoint, bool useReserveAmount);
    Task<> ToggleCurrencyBar(CurrencyTypes type, bool on, float delay);
    Task<> ResetFlyouts();  // in a moment

    void UI_OpenStoreElixirSection();
    void UI_OpenStoreGemsSection();

protected:
    void Awake() override;

    Ref<UICounter> goldCounter, potionCounter, syrupCounter, gemCounter;
    Ref<SceneObject> roomInEvents;                     // for the time that is left, which stands beside the counters
    std::vector<Ref<SceneObject>> counterGoToButtons;  // lead to the shop, once that is open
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
