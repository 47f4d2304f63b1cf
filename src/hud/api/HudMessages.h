#pragma once
#include <string>

#include "core/text/LocID.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/OfferTypes.h"
#include "engine/math/math.h"
#include "hud/api/FlyoutTypes.h"

// These messages report currency that flies to its counter.

struct UICurrencySpawnedEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
};
struct FlyoutStartedEvent {
    std::string ID;
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
};
struct FlyoutSpriteReachedDestinationEvent {
    std::string id;
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
};
struct FlyoutEndedEvent {
    std::string id;
    CurrencyTypes currencyType = CurrencyTypes::Gold;
};
struct ToggleCurrencyDisplayEvent {  // Sent when currency begins to fly to a counter, and when it has arrived.
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    bool OnOrOff = false;
    float Delay = 0;
};

// SetUICurrencyReserveEvent hides part of a balance from the currency bar. ReleaseReserveHudCurrencyEvent reveals it
// when the reward is presented.
struct SetUICurrencyReserveEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double CurrencyAmount = 0;
};
struct ReleaseReserveHudCurrencyEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double Amount = 0;
    bool ShowFlyout = false;
    Vec3 Pos;
    bool UseWorldSpace = false;  // whether `Pos` is in world space, not in screen pixels
};

struct TriggerGenericFlyoutEvent {  // Shows a floating text at a position in the world.
    FlyoutTypes FlyoutType = FlyoutTypes::Currency;
    Vec3 Position;
    std::string Message;
    LocID Loc;  // if set, shown instead of `Message`
};

struct UIShowShopEvent {
    ShopGroups group = ShopGroups::Top;
    bool OverTime = false;
};
// Disables or restores the currency bar's shop buttons. Sent by popups that the player must not leave for the shop.
struct DisableGoToButtonsEvent {
    bool DisableGoToButtons = false;
};
