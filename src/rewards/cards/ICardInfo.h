#pragma once
#include <optional>
#include <string_view>

#include "core/types/StatTypes.h"

// Provides the effects of the player's cards. The cards themselves are in CardService.
class ICardInfo {
public:
    // These functions return nullopt if the player does not own such a card.
    virtual std::optional<double> TryGetStatCardValue(CardStatTypes stat, bool forceMainCampaign = false) const = 0;
    virtual std::optional<double> TryGetCardValue(std::string_view cardId) const = 0;

protected:
    ~ICardInfo() = default;
};
