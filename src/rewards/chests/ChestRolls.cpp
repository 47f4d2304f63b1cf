#include <algorithm>
#include <utility>

#include "collections/api/IMetaWumbleInfo.h"
#include "core/util/Random.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/chests/ChestRoom.h"

// Rolls the cards and Wumbles in a chest. The preview lists the possible ones, then the roll picks from them.

namespace {
// Distributes the copies of one rarity among at most `kinds` cards or Wumbles. Entries of `available` with an Amount
// above 0 come first: each gets its full Amount, until the copies or `kinds` run out.
template <class Id>
ChestRarityPool<Id> shareOut(int copies, int kinds, const std::vector<Copies<Id>>& available) {
    ChestRarityPool<Id> pool;
    for (const Copies<Id>& each : available) {
        if (each.Amount < 1) {
            pool.Candidates.push_back(each.Id);
        } else if (copies > 0 && kinds > 0) {
            pool.Certain.push_back(each);
            copies -= each.Amount;
            --kinds;
        }
    }
    pool.OtherCopies = std::max(0, copies);
    pool.Kinds = std::min({kinds, pool.OtherCopies, int(pool.Candidates.size())});
    if (!pool.Kinds) pool.Candidates.clear();
    return pool;
}

// Distributes the copies of all rarities. If a rarity has no cards or Wumbles available, its copies go to the lowest
// rarity, which must be the last in `counts`.
template <class Id, class Rarity, class Split, class Find>
OrderedMap<Rarity, ChestRarityPool<Id>> shareOutAll(OrderedMap<Rarity, int> counts, Rarity lowest, Split kindsOf,
                                                    Find findAvailable) {
    OrderedMap<Rarity, std::vector<Copies<Id>>> available;
    OrderedMap<Rarity, int> kinds;
    for (auto& [rarity, copies] : counts) {
        available[rarity] = findAvailable(rarity);
        kinds[rarity] = std::min(kindsOf(rarity, copies), int(available[rarity].size()));
        if (kinds[rarity] > 0) continue;
        const int untaken = std::exchange(copies, 0);
        if (rarity != lowest) counts[lowest] += untaken;
    }
    LimitUniqueEntries(kinds);
    OrderedMap<Rarity, ChestRarityPool<Id>> pools;
    for (const auto& [rarity, copies] : counts) pools[rarity] = shareOut(copies, kinds[rarity], available[rarity]);
    return pools;
}

// Moves guaranteed cards to the front of their pools, so that they are picked. Starts with the last card of the list,
// which must be the rarest. If a card is unavailable or does not fit, it and all cards before it lose their guarantee.
void promiseCards(OrderedMap<CardRarityTypes, ChestRarityPool<std::string>>& pools,
                  std::vector<std::string> guaranteed) {
    for (auto& [rarity, pool] : pools) {
        while (pool.Promised < pool.Kinds && !guaranteed.empty()) {
            const auto place = pool.Candidates.begin() + pool.Promised;
            const auto found = std::find(place, pool.Candidates.end(), guaranteed.back());
            if (found == pool.Candidates.end()) break;
            std::rotate(place, found, found + 1);
            ++pool.Promised;
            guaranteed.pop_back();
        }
    }
}

template <class Id>
std::vector<Copies<Id>> draw(ChestRarityPool<Id> pool) {
    std::vector<Copies<Id>> drawn;
    while (int(drawn.size()) < pool.Kinds) {
        const bool isPromised = int(drawn.size()) < pool.Promised;
        const auto pick = pool.Candidates.begin() + (isPromised ? 0 : GameRandom->NextInt(int(pool.Candidates.size())));
        drawn.push_back({*pick, 1});
        pool.Candidates.erase(pick);
    }
    SpreadOver(drawn.empty() ? pool.Certain : drawn, pool.OtherCopies - int(drawn.size()));
    pool.Certain.insert(pool.Certain.end(), drawn.begin(), drawn.end());
    return pool.Certain;
}

template <class Id, class Rarity>
OrderedMap<Rarity, std::vector<Copies<Id>>> drawAll(const OrderedMap<Rarity, ChestRarityPool<Id>>& pools) {
    OrderedMap<Rarity, std::vector<Copies<Id>>> rolled;
    for (const auto& [rarity, pool] : pools) {
        if (pool.Total() > 0 && GameRandom->NextFloat() < pool.Chance) rolled[rarity] = draw(pool);
    }
    return rolled;
}

ChestRewardPreview previewOf(const ChestRewardOverrideSettings& fixed) {
    ChestRewardPreview preview{.ChestType = fixed.ChestToReward};
    for (const auto& line : fixed.AllChestCurrencyOverrides)
        preview.CurrencyRewardsRanges[line.CurrencyTypes] = line.CurrencyAmount;
    for (const auto& [card, amount] : fixed.AllChestCardOverrides) {
        if (card->Enabled) preview.CardRewards[card->RarityType].Certain.push_back({card.name(), amount});
    }
    for (const auto& [wumble, amount] : fixed.AllChestMetaWumbleOverrides)
        preview.MetaWumbleRewards[wumble->RarityType].Certain.push_back({wumble->Id, amount});
    return preview;
}
}  // namespace

ChestRewardPreview ChestFactory::GetChestRewardPreview(const ChestParameters& chest) const {
    if (const auto* fixed = chest.FixedContents.get()) return previewOf(*fixed);
    const std::string campaign = chest.ConfigID();
    const AllChestSettings& all = GetAllChestSetting(campaign);
    const ChestSettings& settings = all.GetChestSettings(chest.ChestType);
    ChestRewardPreview preview{.ChestType = chest.ChestType,
                               .CurrencyRewardsRanges = settings.GetAllCurrencyRewards(chest.ProgressionLevel)};
    preview.CardRewards = shareOutAll<std::string>(
        settings.GetNumberOfCardsToReward(chest.ProgressionLevel, *_cardService, chest.ForceMainGame),
        CardRarityTypes::Common,
        [&](CardRarityTypes rarity, int copies) { return all.GetCardRaritySplitSettings(rarity).GetPicks(copies); },
        [&](CardRarityTypes rarity) {
            std::vector<CardCopies> cards;
            for (const auto& id : _cardService->GetAllUnlockedCardsOfRarity(rarity, chest.ForceMainGame))
                cards.push_back({id});
            return cards;
        });
    promiseCards(preview.CardRewards, chest.GuaranteedCards);

    const auto findWumbles = [&](MetaWumbleRarityTypes rarity) {
        return _metaWumbles->GetAllUnlockedWumblesOfRarity(rarity, campaign);
    };
    preview.MetaWumbleRewards = shareOutAll<ElementId>(
        settings.GetNumberOfMetaWumblesToReward(chest.ProgressionLevel), MetaWumbleRarityTypes::Rare,
        [&](MetaWumbleRarityTypes rarity, int copies) {
            return all.GetMetaWumbleRaritySplitSettings(rarity).GetPicks(copies);
        },
        findWumbles);
    for (auto& [rarity, each] : preview.MetaWumbleRewards) {
        const auto* promised = settings.GetRewardSettingsForRarity(rarity);
        if (each.Total() > 0 || !promised || promised->ChanceOfOne <= 0) continue;
        if (const auto wumbles = findWumbles(rarity); !wumbles.empty()) each = shareOut(1, 1, wumbles);
        each.Chance = promised->ChanceOfOne;
    }
    return preview;
}

ChestRewardContents ChestFactory::RollChestContents(const ChestParameters& chest) const {
    const ChestRewardPreview preview = GetChestRewardPreview(chest);
    ChestRewardContents contents;
    contents.ChestType = preview.ChestType;
    contents.CurrencyRewards = preview.CurrencyRewardsRanges;
    contents.CardRewards = drawAll(preview.CardRewards);
    contents.MetaWumbleRewards = drawAll(preview.MetaWumbleRewards);
    return contents;
}
