#pragma once
#include <string>
#include <vector>

// Returns the icon of the first tier that is at least as large as `wanted`. If there is none, returns the icon of the
// last tier, or an empty text without tiers.
template <class Tier>
std::string IconOfTier(const std::vector<Tier>& tiers, int Tier::* size, double wanted) {
    for (const Tier& tier : tiers) {
        if (tier.*size >= wanted) return tier.IconAddress;
    }
    return tiers.empty() ? "" : tiers.back().IconAddress;
}
