#pragma once
#include <optional>

#include "core/text/LocID.h"
#include "core/types/Rarities.h"
#include "rewards/api/Copies.h"

struct MetaWumbleHolding {
    LocID Name;
    MetaWumbleRarityTypes Rarity{};
    int Amount = 0;  // copies that have not been used up
};

// Read-only access to the collection of magic Wumbles, for other parts of the game such as chests and gates.
class IMetaWumbleInfo {
public:
    // Returns the Wumbles of this rarity that chests may contain. Wumbles at their maximum level are only included if
    // there are no others.
    //
    // `Amount` is the number of copies that chests should give first, because the Wumble needs them to become active.
    // It is always 0 if UseUnownedChestCatchupRule is off. The list is in ascending order of `Amount`.
    virtual std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes rarity,
                                                                        std::string_view campaign) const = 0;
    virtual bool CanGetNewWumblesFromNextLevel() const = 0;
    // Returns whether the Wumble at `index` in the campaign's list has reached `level`, or the player can afford the
    // upgrades to it.
    virtual bool CanReachLevel(int /*index*/, int /*level*/) const { return false; }
    // Returns nullopt if the campaign has no such Wumble.
    virtual std::optional<MetaWumbleHolding> TryGetHolding(ElementId, std::string_view /*campaign*/) const {
        return {};
    }
    // Returns the total number of copies needed to upgrade the Wumble from its current level to `desiredLevel`.
    virtual int GetTotalUpgradeCostMetaWumbles(ElementId, int /*desiredLevel*/) const { return 0; }

protected:
    ~IMetaWumbleInfo() = default;
};
