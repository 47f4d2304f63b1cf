#pragma once
#include <string>

#include "core/text/LocID.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/OfferTypes.h"
#include "engine/math/math.h"
#include "hud/api/FlyoutTypes.h"

// These messages tell of currency that flies to its counter.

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

// SetUICurrencyReserveEvent holds back a part of a balance from the bar. ReleaseReserveHudCurrencyEvent lets it fly
// there when a reward is presented.
struct SetUICurrencyReserveEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double CurrencyAmount = 0;
};
struct ReleaseReserveHudCurrencyEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double Amount = 0;
    bool ShowFlyout = false;
    Vec3 Pos;
    bool UseWorldSpace = false;  // whether `Pos` is in the world, and not on the screen
};

struct TriggerGenericFlyoutEvent {  // Lets a word or an amount rise at a place in the world.
    FlyoutTypes FlyoutType = FlyoutTypes::Currency;
    Vec3 Position;
    std::string Message;
    LocID Loc;  // shown in place of `Message`
};

struct UIShowShopEvent {
    ShopGroups group = ShopGroups::Top;
    bool OverTime = false;
};
struct DisableGoToButtonsEvent {  // sent by popups that the player must not leave for the shop
    bool DisableGoToButtons = false;
};
