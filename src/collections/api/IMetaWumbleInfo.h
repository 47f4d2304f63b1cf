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

// Tells other parts of the game, such as chests and gates, about the collection of magic Wumbles.
class IMetaWumbleInfo {
public:
    // Returns the Wumbles that can be found, each with the number of copies that chests should give first, because the
    // Wumble needs them to become active. The Wumbles are sorted by this number. Those at their highest level are left
    // out if there are others.
    virtual std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes rarity,
                                                                        std::string_view campaign) const = 0;
    virtual bool CanGetNewWumblesFromNextLevel() const = 0;
    // Tells whether the Wumble at this place of the campaign's list has the level, or whether the player can pay for
    // the upgrades up to it.
    virtual bool CanReachLevel(int /*index*/, int /*level*/) const { return false; }
    // Returns nothing for a Wumble that the campaign does not know.
    virtual std::optional<MetaWumbleHolding> TryGetHolding(ElementId, std::string_view /*campaign*/) const {
        return {};
    }
    // Returns how many copies it takes in all to raise the Wumble from its present level to `desiredLevel`.
    virtual int GetTotalUpgradeCostMetaWumbles(ElementId, int /*desiredLevel*/) const { return 0; }

protected:
    ~IMetaWumbleInfo() = default;
};
