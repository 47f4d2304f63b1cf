#pragma once
#include <optional>

#include "core/types/CurrencyTypes.h"
#include "rewards/api/Copies.h"

class Component;

// The player wants something and lacks a part of its price. The source says where, for analytics.

struct UIShowNotEnoughGemsPopupEvent {
    double GemsNeeded = 0;  // more than the player has
    bool HideStoreShortcut = false;
    std::string PurchaseSource;
};

// MissingResourcesPurchasedEvent answers the asker if gems have bought it.
struct UIShowNotEnoughResourcesPopupEvent {
    const Component* Asker = nullptr;
    std::optional<CardCopies> MissingCardsCount;
    std::optional<MetaWumbleCopies> MissingMetaWumbleCount;
    int MissingCurrencyCount = 0;
    CurrencyTypes MissingCurrency{};
    std::string PurchaseSource;
};
