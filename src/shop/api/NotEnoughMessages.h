#pragma once
#include <optional>

#include "core/types/CurrencyTypes.h"
#include "rewards/api/Copies.h"

class Component;

// These messages open a popup when the player cannot afford something. `PurchaseSource` names the screen for analytics.

struct UIShowNotEnoughGemsPopupEvent {
    double GemsNeeded = 0;  // how many gems the player lacks
    bool HideStoreShortcut = false;
    std::string PurchaseSource;
};

// Once the player has bought the missing resources, MissingResourcesPurchasedEvent notifies `Asker`.
struct UIShowNotEnoughResourcesPopupEvent {
    const Component* Asker = nullptr;
    std::optional<CardCopies> MissingCardsCount;
    std::optional<MetaWumbleCopies> MissingMetaWumbleCount;
    int MissingCurrencyCount = 0;
    CurrencyTypes MissingCurrency{};
    std::string PurchaseSource;
};
