#pragma once
#include <optional>
#include <string_view>

#include "core/types/StatTypes.h"

// Tells what the player's cards do. The cards themselves are in CardService.
class ICardInfo {
public:
    // These functions return nothing if the player owns no such card.
    virtual std::optional<double> TryGetStatCardValue(CardStatTypes stat, bool forceMainCampaign = false) const = 0;
    virtual std::optional<double> TryGetCardValue(std::string_view cardId) const = 0;

protected:
    ~ICardInfo() = default;
};
