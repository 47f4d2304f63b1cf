#pragma once
#include <memory>

#include "core/types/CurrencyTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/math/math.h"

// Something that the player can be given. Each kind has a class of its own.
struct RewardData {
    virtual ~RewardData() = default;
    virtual RewardTypes RewardType() const = 0;
};

// What a reward comes to when it is given, and what the screens show of it.
struct RewardResults {
    virtual ~RewardResults() = default;
    std::shared_ptr<const RewardData> RewardGiven;
};

struct RewardCurrency : RewardData {
    RewardTypes RewardType() const override { return RewardTypes::DirectCurrency; }
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double Amount = 0;
};
struct CurrencyRewardResults : RewardResults {
    double Amount = 0;
    bool UseScreenSpace = false;  // else Pos is in the world
    Vec3 Pos;                     // where it flies from
};
