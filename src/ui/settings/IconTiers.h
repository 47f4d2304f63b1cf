#pragma once
#include <string>
#include <vector>

// Returns the icon of the first tier that is at least `wanted`, or of the last tier if there is none. Returns an empty
// string if there are no tiers.
template <class Tier>
std::string IconOfTier(const std::vector<Tier>& tiers, int Tier::* size, double wanted) {
    for (const Tier& tier : tiers) {
        if (tier.*size >= wanted) return tier.IconAddress;
    }
    return tiers.empty() ? "" : tiers.back().IconAddress;
}
