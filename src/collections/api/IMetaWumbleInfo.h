#pragma once
#include <optional>

#include "core/text/LocID.h"
#include "core/types/Rarities.h"
#include "rewards/api/Copies.h"

struct MetaWumbleHolding {
    LocID Name;
    MetaWumbleRarityTypes Rarity{};
    int Amount = 0;  // spare copies
};

// What chests and gates ask of the collection of magic Wumbles.
class IMetaWumbleInfo {
public:
    // All that can be found, sorted by their amounts. An amount above 0 is what the Wumble still needs to wake; chests
    // give it that before any other gets copies.
    virtual std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes rarity,
                                                                        std::string_view campaign) const = 0;
    virtual bool CanGetNewWumblesFromNextLevel() const = 0;
    // Whether the Wumble that a magic obstacle names by this index has the level, or the player can pay for that.
    virtual bool CanReachLevel(int /*index*/, int /*level*/) const { return false; }
    // Nothing for one that the campaign does not know.
    virtual std::optional<MetaWumbleHolding> TryGetHolding(ElementId, std::string_view /*campaign*/) const {
        return {};
    }
    // The copies that all upgrades from its present level to that one cost.
    virtual int GetTotalUpgradeCostMetaWumbles(ElementId, int /*desiredLevel*/) const { return 0; }

protected:
    ~IMetaWumbleInfo() = default;
};
