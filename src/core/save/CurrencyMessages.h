#pragma once
#include <optional>
#include <string>

#include "core/types/CurrencyTypes.h"
#include "engine/data/json.h"
#include "engine/math/math.h"

ENUM(CollectionMethodTypes, FromCrate, FromChest, FromGround, FromBuilding_Automated, FromBuilding_Manual, None,
     FromBuilding_Milestone, FromFreeGems, FromAdFreeGems, FromElixirPurchase, FromMiniGame, FromAbility)

// Adds currency to the player's balance.
struct GrantCurrencyEvent {
    CurrencyTypes Type = CurrencyTypes::Gold;
    double Amount = 0;
    bool ShowFlyout = false;  // whether to show the currency flying from `Pos` to its counter
    Vec3 Pos;
    bool ScreenSpace = false;  // whether `Pos` is in screen space instead of world space
    CollectionMethodTypes CollectionMethod = CollectionMethodTypes::FromCrate;
    bool ForceMainGame = false;  // pays into the main campaign even during an event
    std::string AnalyticsClaimSource;
    Json AnalyticsClaimSourceParameters;  // if null, no ClaimAnalyticEvent is published
};

struct CurrencyUpdatedEvent {
    std::optional<CurrencyTypes> Type;  // the currency whose balance has changed; if empty, any may have changed
    bool Concerns(CurrencyTypes type) const { return Type.value_or(type) == type; }
};
struct SyrupCurrencyUpdatedEvent {};
struct BattlePassItemsUpdated {};

// Published when the player buys something with gems.
struct UIGemPurchaseEvent {
    double AmountSpent = 0;
};

struct DebugCurrencyValueChangedEvent {
    std::optional<bool> FreeCoinPurchaseMode;  // if true, purchases with currency cost nothing
};
