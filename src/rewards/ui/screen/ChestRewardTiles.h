#pragma once
#include <string>

#include "core/text/LocID.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "rewards/api/ChestRewardContents.h"

class CollectibleTile;
class ConfigService;
class DisplayedCopyCounts;
class FadingGroup;

// One reward of a chest, on its tile.
struct RewardInfo {
    SceneObject* Tile = nullptr;
    CollectibleTile* CopiesTile = nullptr;  // null for a currency
    int Amount = 0, HeldAfter = 0;          // the copies in the reward, and the player's copies including them
    int SoundRarity = 0;
    LocID RarityName;
    std::string Rarity;         // the rarity of a card or a Wumble, as in the settings
    ElementId ActivatedWumble;  // set if the copies have made this Wumble active

    FadingGroup& Group() const;
};

// The tiles that the rewards of a chest are shown on. They are made once, and serve every chest; what a chest holds
// beyond their number is not shown.
class ChestRewardTiles : public Component {
public:
    // Puts the rewards on tiles, hidden and face down, in the order in which they come out: first currencies, then
    // cards with the rarest last, then Wumbles with the rarest last.
    void Prepare(const ChestLoot& loot, DisplayedCopyCounts& counts);
    const std::vector<RewardInfo>& Rewards() const { return _allRewardCards; }
    void ArrangeAsSummary();  // arranges the tiles in rows, as large as there is room for
    void ShowDoubled();
    void Clear();

protected:
    struct Pool {
        std::string item;  // the address of the prefab
        int count = 0;
        FIELDS(item, count)

        std::vector<SceneObject*> tiles;
        size_t used = 0;
        SceneObject* Take() { return used < tiles.size() ? tiles[used++] : nullptr; }
    };
    void Awake() override;

    Pool _currencies, _cards, _metaWumbles;
    Ref<SceneObject> rewardSlideOutParent, allRewardsParent;
    Vec2 _summaryCell{360, 450};
    float _largestSummaryScale = 1;

private:
    void FitSummary();
    void AddCurrency(CurrencyTypes type, double amount, const std::string& campaignId);
    void AddCard(const CardCopies& copies, DisplayedCopyCounts& counts);
    void AddMetaWumble(const MetaWumbleCopies& copies, DisplayedCopyCounts& counts);
    template <class Id>
    void AddByRarity(const std::vector<Copies<Id>>& all,
                     void (ChestRewardTiles::*add)(const Copies<Id>&, DisplayedCopyCounts&),
                     DisplayedCopyCounts& counts);

    Inject<ConfigService> _configService;
    std::vector<RewardInfo> _allRewardCards;
};
