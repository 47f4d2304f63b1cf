#pragma once
#include <string>

#include "core/text/LocID.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/OfferTypes.h"
#include "engine/math/math.h"
#include "hud/api/FlyoutTypes.h"

// Currency on its way to the bar at the top.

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
struct ToggleCurrencyDisplayEvent {  // something flies to a counter, or no longer
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    bool OnOrOff = false;
    float Delay = 0;
};

// Part of a balance is held back from the bar until a reward presentation lets it fly there.
struct SetUICurrencyReserveEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double CurrencyAmount = 0;
};
struct ReleaseReserveHudCurrencyEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double Amount = 0;
    bool ShowFlyout = false;
    Vec3 Pos;
    bool UseWorldSpace = false;  // `Pos` is in the world, not on the screen
};

struct TriggerGenericFlyoutEvent {  // a word or an amount rises at a place of the world
    FlyoutTypes FlyoutType = FlyoutTypes::Currency;
    Vec3 Position;
    std::string Message;
    LocID Loc;  // in place of the message
};

struct UIShowShopEvent {
    ShopGroups group = ShopGroups::Top;
    bool OverTime = false;
};
struct DisableGoToButtonsEvent {  // by popups that must not be left for the shop
    bool DisableGoToButtons = false;
};
