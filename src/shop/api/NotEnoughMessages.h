#pragma once
#include <optional>

#include "core/types/CurrencyTypes.h"
#include "rewards/api/Copies.h"

// The player wants something and lacks a part of its price. The source says where, for analytics.

struct UIShowNotEnoughGemsPopupEvent {
    double GemsNeeded = 0;  // more than the player has
    bool HideStoreShortcut = false;
    std::string PurchaseSource;
};

// MissingResourcesPurchasedEvent follows if gems have bought it.
struct UIShowNotEnoughResourcesPopupEvent {
    std::optional<CardCopies> MissingCardsCount;
    std::optional<MetaWumbleCopies> MissingMetaWumbleCount;
    int MissingCurrencyCount = 0;
    CurrencyTypes MissingCurrency{};
    std::string PurchaseSource;
};
