#pragma once
#include <string>
#include <vector>

#include "core/config/ElementId.h"

// A number of copies of one card or Wumble.
template <class IdType>
struct Copies {
    IdType Id{};
    int Amount = 0;
    friend bool operator==(const Copies&, const Copies&) = default;
};
using CardCopies = Copies<std::string>;
using MetaWumbleCopies = Copies<ElementId>;

// All card and Wumble copies from one reward.
struct RewardedCopies {
    std::vector<CardCopies> Cards;
    std::vector<MetaWumbleCopies> MetaWumbles;
};
