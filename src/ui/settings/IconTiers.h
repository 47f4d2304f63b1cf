#pragma once
#include <string>
#include <vector>

// The icon of the first tier that is at least as large, else of the last; empty without tiers.
template <class Tier>
std::string IconOfTier(const std::vector<Tier>& tiers, int Tier::* size, double wanted) {
    for (const Tier& tier : tiers) {
        if (tier.*size >= wanted) return tier.IconAddress;
    }
    return tiers.empty() ? "" : tiers.back().IconAddress;
}
