#pragma once
#include <optional>

#include "core/text/LocID.h"
#include "core/types/Rarities.h"
#include "core/util/OrderedMap.h"
#include "rewards/api/Copies.h"

struct MetaWumbleHolding {
    MetaWumbleRarityTypes Rarity{};
    int Amount = 0;  // spare copies
};

// What chests and gates ask of the collection of magic Wumbles.
class IMetaWumbleInfo {
public:
    // So many at most. An amount above 0 is what that Wumble is to get, so that it catches up; the others share the
    // rest.
    virtual std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes rarity, int totalNeeded,
                                                                        std::string_view campaign) const = 0;
    virtual bool CanGetNewWumblesFromNextLevel() const = 0;
    // Nothing for one that the campaign does not know.
    virtual std::optional<MetaWumbleHolding> TryGetHolding(ElementId, std::string_view /*campaign*/) const {
        return {};
    }
    // The copies that all upgrades from its present level to that one cost.
    virtual int GetTotalUpgradeCostMetaWumbles(ElementId, int /*desiredLevel*/) const { return 0; }
    // For each rarity, the chance of each that can be found, by its name.
    virtual OrderedMap<MetaWumbleRarityTypes, OrderedMap<LocID, float>> GetAllAvailableProbabilities(
        std::string_view /*campaign*/) const {
        return {};
    }

protected:
    ~IMetaWumbleInfo() = default;
};
