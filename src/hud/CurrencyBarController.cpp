#include "hud/CurrencyBarController.h"

#include <algorithm>

#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/time/GameStateMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/log.h"
#include "engine/canvas/canvas.h"
#include "engine/scene/prefab.h"
#include "hud/UICounter.h"
#include "hud/api/HudMessages.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/input/InputService.h"

CONTENT(CurrencyBarController, goldCounter, potionCounter, syrupCounter, gemCounter, roomInEvents, counterGoToButtons,
        updateGoToButtons, canvas, ACTION(UI_OpenStoreElixirSection), ACTION(UI_OpenStoreGemsSection))

// In these states, the bar is drawn above the popups, so that the player sees the balances and incoming rewards.
static constexpr GameStateTypes StatesToShowCurrencyBar[] = {
    GameStateTypes::GenericWithCurrencyUI, GameStateTypes::OfflineEarnings, GameStateTypes::WheelSpin};

void CurrencyBarController::Awake() {
    _currencies = {{CurrencyTypes::Gold, {goldCounter}},
                   {CurrencyTypes::Elixir, {potionCounter}},
                   {CurrencyTypes::Syrup, {syrupCounter}},
                   {CurrencyTypes::Gem, {gemCounter}}};
    on([this](const CurrentLevelDestroyedEvent&) {
        BindCounters();
        ReserveAllCurrencyAmount();
    });
    on([this](const UpdateGameStateEvent&) { BindCounters(); });
    if (!updateGoToButtons) return;
    on([this](const SystemsUpdatedEvent&) {
        const auto* systems = ServiceUtilities::TryGetServiceItem<SystemUnlockingService>();
        _goToButtonsUnLocked = systems && systems->CheckIsUnlocked(SystemUnlockingTypes::Store);
        _areWumblesUnlocked = systems && systems->CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles);
        UpdateGoToButtons();
        ShowSyrup();
    });
    on([this](const DisableGoToButtonsEvent& message) {
        _goToButtonsDisabled = message.DisableGoToButtons;
        UpdateGoToButtons();
    });
    on(&CurrencyBarController::LiftAbovePopups);
}

// Updates the currency icons, which depend on the current campaign or event.
void CurrencyBarController::BindCounters() {
    for (const auto& [type, currency] : _currencies) currency.counter->SetData(type);
    ShowSyrup();
}

// Shows the syrup counter outside events, once the Wumbles are unlocked or the player has syrup.
void CurrencyBarController::ShowSyrup() {
    const bool hasUse = _areWumblesUnlocked || _currencies.at(CurrencyTypes::Syrup).balance > 0;
    syrupCounter->object().setActive(hasUse && !_activeCampaign->IsEvent());
    roomInEvents->setActive(_activeCampaign->IsEvent());
}

void CurrencyBarController::UpdateGoToButtons() {
    for (const Ref<SceneObject>& button : counterGoToButtons)
        button->setActive(_goToButtonsUnLocked && !_goToButtonsDisabled);
}

void CurrencyBarController::LiftAbovePopups(const GameStateUpdatedEvent& change) {
    const bool isLifted = std::ranges::count(StatesToShowCurrencyBar, change.NewGameState) > 0;
    const char* layer = isLifted ? "AbovePopups" : "Default";
    if (canvas) canvas->setLayer(layer);
}

void CurrencyBarController::SetTotalCurrencyValue(CurrencyTypes type, double amount, bool skipTween) {
    Entry& currency = _currencies.at(type);
    currency.balance = amount;
    currency.counter->SetTotalAmount(amount - currency.reserve, skipTween);
}

void CurrencyBarController::SetReserveCurrencyAmount(CurrencyTypes type, double amount) {
    const auto found = _currencies.find(type);
    if (found == _currencies.end()) return;  // a currency without a counter in this bar has no reserve
    found->second.reserve += amount;
    run(ShowWithoutReserve(type));
}

// Shows the balance minus the reserve. Waits for the end of the frame, because a reward may be reserved just before it
// is added to the balance, and the counter must not drop in between.
Task<> CurrencyBarController::ShowWithoutReserve(CurrencyTypes type) {
    co_await endOfFrame();
    SetTotalCurrencyValue(type, _currencies.at(type).balance, true);
}

void CurrencyBarController::ReserveAllCurrencyAmount() {
    for (auto& [type, currency] : _currencies) currency.reserve = 0;
}

void CurrencyBarController::GrantUICurrency(CurrencyTypes type, double amount, bool showFlyout, Vec2 screenPoint,
                                            bool useReserveAmount) {
    const auto found = _currencies.find(type);
    if (found == _currencies.end()) {
        return logWarning("Currency bar controller does not have a counter for {}", enumName(type));
    }
    Entry& currency = found->second;
    if (useReserveAmount) {
        currency.reserve = std::max(currency.reserve - amount, 0.0);
        // Must come before SetCollectable, which subtracts the incoming amount.
        SetTotalCurrencyValue(type, currency.balance);
    }
    if (!showFlyout) return;
    currency.counter->SetCollectable(amount, screenPoint);
    publish(UICurrencySpawnedEvent{type});
}

// Shows the currency's counter, so that icons can fly to it. If `on` is false, does nothing: the counter stays visible.
Task<> CurrencyBarController::ToggleCurrencyBar(CurrencyTypes type, bool on, float delay) {
    if (delay > 0) co_await seconds(delay);
    const auto found = _currencies.find(type);
    if (on && found != _currencies.end()) found->second.counter->object().setActive(true);
}

Task<> CurrencyBarController::ResetFlyouts() {
    co_await seconds(0.1);
    for (const auto& [type, currency] : _currencies) currency.counter->ResetFlyout();
}

static void OpenShop(ShopGroups group) {
    if (InputService::CanTap(true, true, WorldSpaceTouchableTypes::CurrencyShortcuts)) publish(UIShowShopEvent{group});
}
void CurrencyBarController::UI_OpenStoreElixirSection() { OpenShop(ShopGroups::Elixir); }
void CurrencyBarController::UI_OpenStoreGemsSection() { OpenShop(ShopGroups::Gems); }
