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

// A reward from a chest, and the tile that shows it.
struct RewardInfo {
    SceneObject* Tile = nullptr;
    CollectibleTile* CopiesTile = nullptr;  // null for a currency
    int Amount = 0, HeldAfter = 0;          // copies in the reward, and the player's total including them
    int SoundRarity = 0;
    LocID RarityName;
    std::string Rarity;         // rarity of the card or Wumble, as spelled in the settings
    ElementId ActivatedWumble;  // the Wumble that these copies have activated, if any

    FadingGroup& Group() const;
};

// Shows the rewards of a chest on tiles. The tiles are pooled: they are created once and reused for every chest.
// Rewards that exceed the size of their pool are not shown.
class ChestRewardTiles : public Component {
public:
    // Assigns the rewards to tiles in display order: currencies, then cards, then Wumbles. Cards and Wumbles are sorted
    // by rarity, with the rarest last, and start face down. All tiles stay hidden.
    void Prepare(const ChestLoot& loot, DisplayedCopyCounts& counts);
    const std::vector<RewardInfo>& Rewards() const { return _allRewardCards; }
    void ArrangeAsSummary();  // arranges the tiles in rows, scaled to fit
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
