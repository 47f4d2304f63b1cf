#pragma once
#include <optional>

#include "core/types/CurrencyTypes.h"
#include "rewards/api/Copies.h"

class Component;

// The player wants something and cannot pay all of it. `PurchaseSource` tells analytics where this happened.

struct UIShowNotEnoughGemsPopupEvent {
    double GemsNeeded = 0;  // how many gems the player lacks
    bool HideStoreShortcut = false;
    std::string PurchaseSource;
};

// When the player has bought what is missing, MissingResourcesPurchasedEvent tells the asker.
struct UIShowNotEnoughResourcesPopupEvent {
    const Component* Asker = nullptr;
    std::optional<CardCopies> MissingCardsCount;
    std::optional<MetaWumbleCopies> MissingMetaWumbleCount;
    int MissingCurrencyCount = 0;
    CurrencyTypes MissingCurrency{};
    std::string PurchaseSource;
};
