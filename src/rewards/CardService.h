#pragma once
#include "engine/base/living.h"
#include "rewards/ICardInfo.h"

// The player's cards. There are none yet.
class CardService : public Living, public ICardInfo {
public:
    std::optional<double> TryGetStatCardValue(CardStatTypes, bool) const override { return {}; }
    std::optional<double> TryGetCardValue(std::string_view) const override { return {}; }
};
