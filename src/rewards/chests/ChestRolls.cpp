#include <algorithm>
#include <utility>

#include "collections/api/IMetaWumbleInfo.h"
#include "core/util/Random.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/chests/ChestRoom.h"

// Decides which cards and Wumbles get the copies in a chest. The preview lists those that can get some, and the roll
// draws from them.

namespace {
// Shares the copies of one rarity out among at most `kinds` cards or Wumbles. Entries of `available` with an Amount
// above 0 come first: each gets its Amount in full, as long as any copies and kinds are left.
template <class Id>
ChestShare<Id> shareOut(int copies, int kinds, const std::vector<Copies<Id>>& available) {
    ChestShare<Id> share;
    for (const Copies<Id>& each : available) {
        if (each.Amount < 1) {
            share.Candidates.push_back(each.Id);
        } else if (copies > 0 && kinds > 0) {
            share.Certain.push_back(each);
            copies -= each.Amount;
            --kinds;
        }
    }
    share.OtherCopies = std::max(0, copies);
    share.Kinds = std::min({kinds, share.OtherCopies, int(share.Candidates.size())});
    if (!share.Kinds) share.Candidates.clear();
    return share;
}

// If nothing of a rarity is available, its copies go to the lowest rarity, which comes last.
template <class Id, class Rarity, class Split, class Find>
OrderedMap<Rarity, ChestShare<Id>> shareOutAll(OrderedMap<Rarity, int> counts, Rarity lowest, Split kindsOf,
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
    OrderedMap<Rarity, ChestShare<Id>> shares;
    for (const auto& [rarity, copies] : counts) shares[rarity] = shareOut(copies, kinds[rarity], available[rarity]);
    return shares;
}

// Promises the guaranteed cards, the last of the list first, which has to be the rarest. If one is locked or has no
// room, all before it are left out too.
void promiseCards(OrderedMap<CardRarityTypes, ChestShare<std::string>>& shares, std::vector<std::string> guaranteed) {
    for (auto& [rarity, share] : shares) {
        while (share.Promised < share.Kinds && !guaranteed.empty()) {
            const auto place = share.Candidates.begin() + share.Promised;
            const auto found = std::find(place, share.Candidates.end(), guaranteed.back());
            if (found == share.Candidates.end()) break;
            std::rotate(place, found, found + 1);
            ++share.Promised;
            guaranteed.pop_back();
        }
    }
}

template <class Id>
std::vector<Copies<Id>> draw(ChestShare<Id> share) {
    std::vector<Copies<Id>> drawn;
    while (int(drawn.size()) < share.Kinds) {
        const bool isPromised = int(drawn.size()) < share.Promised;
        const auto pick =
            share.Candidates.begin() + (isPromised ? 0 : GameRandom->NextInt(int(share.Candidates.size())));
        drawn.push_back({*pick, 1});
        share.Candidates.erase(pick);
    }
    SpreadOver(drawn.empty() ? share.Certain : drawn, share.OtherCopies - int(drawn.size()));
    share.Certain.insert(share.Certain.end(), drawn.begin(), drawn.end());
    return share.Certain;
}

template <class Id, class Rarity>
OrderedMap<Rarity, std::vector<Copies<Id>>> drawAll(const OrderedMap<Rarity, ChestShare<Id>>& shares) {
    OrderedMap<Rarity, std::vector<Copies<Id>>> rolled;
    for (const auto& [rarity, share] : shares) {
        if (share.Total() > 0 && GameRandom->NextFloat() < share.Chance) rolled[rarity] = draw(share);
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

ChestRewardPreview ChestFactory::GetChestRewardPreview(const ChestToOpen& chest) const {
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
    for (auto& [rarity, share] : preview.MetaWumbleRewards) {
        const auto* promised = settings.GetRewardSettingsForRarity(rarity);
        if (share.Total() > 0 || !promised || promised->ChanceOfOne <= 0) continue;
        if (const auto wumbles = findWumbles(rarity); !wumbles.empty()) share = shareOut(1, 1, wumbles);
        share.Chance = promised->ChanceOfOne;
    }
    return preview;
}

ChestRewardContents ChestFactory::RollChestContents(const ChestToOpen& chest) const {
    const ChestRewardPreview preview = GetChestRewardPreview(chest);
    ChestRewardContents contents;
    contents.ChestType = preview.ChestType;
    contents.CurrencyRewards = preview.CurrencyRewardsRanges;
    contents.CardRewards = drawAll(preview.CardRewards);
    contents.MetaWumbleRewards = drawAll(preview.MetaWumbleRewards);
    return contents;
}
