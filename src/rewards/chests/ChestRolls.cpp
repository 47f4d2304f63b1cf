#include <algorithm>

#include "collections/api/IMetaWumbleInfo.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/util/Random.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/chests/ChestRoom.h"

// Which cards and Wumbles get the copies that a chest holds. No copy is lost or added on the way.

namespace {
// The same frame for both: each rarity is rolled, and what finds no taker goes to the lowest one, which comes last.
template <class Rarity, class Id, class Roll>
void rollRarities(OrderedMap<Rarity, std::vector<Copies<Id>>>& rolled, const OrderedMap<Rarity, int>& counts,
                  Rarity lowest, Roll roll) {
    int leftover = 0;
    for (const auto [rarity, count] : counts) {
        if (rarity == lowest || count < 1) continue;
        leftover += count;
        for (const Copies<Id>& entry : rolled[rarity] = roll(rarity, count)) leftover -= entry.Amount;
    }
    if (const int count = *counts.Find(lowest) + leftover; count >= 1) rolled[lowest] = roll(lowest, count);
}

std::vector<CardCopies> rollCards(std::vector<std::string> candidates, int picks, int copies,
                                  std::vector<std::string>& guaranteed) {
    std::vector<CardCopies> cards;
    for (int later = picks - 1; later >= 0; --later) {
        auto card = candidates.begin() + GameRandom->NextInt(int(candidates.size()));
        const int drawn = DrawShare(copies);
        const int share = later == 0 ? copies : std::min(drawn, copies - later);
        copies -= share;
        const auto promised = guaranteed.empty() ? candidates.end() : std::ranges::find(candidates, guaranteed.back());
        if (promised != candidates.end()) {
            card = promised;
            guaranteed.pop_back();
        }
        cards.push_back({*card, share});
        candidates.erase(card);
    }
    return cards;
}

// A Wumble that is catching up gets what it needs, even more than the chest has for its rarity.
std::vector<MetaWumbleCopies> rollMetaWumbles(const std::vector<MetaWumbleCopies>& offered, int copies) {
    std::vector<MetaWumbleCopies> wumbles;
    for (const MetaWumbleCopies& wumble : offered) {
        const int share = wumble.Amount >= 1 ? wumble.Amount : &wumble == &offered.back() ? copies : DrawShare(copies);
        const auto listed = std::ranges::find(wumbles, wumble.Id, &MetaWumbleCopies::Id);
        if (listed == wumbles.end())
            wumbles.push_back({wumble.Id, share});
        else
            listed->Amount += share;  // drawn again
        if ((copies -= share) < 1) return wumbles;
    }
    SpreadOver(wumbles, copies);
    return wumbles;
}

ChestRewardContents giveGuaranteedRewards(const ChestRewardOverrideSettings& fixed) {
    ChestRewardContents contents;
    contents.ChestType = fixed.ChestToReward;
    for (const auto& line : fixed.AllChestCurrencyOverrides)
        contents.CurrencyRewards[line.CurrencyTypes] = line.CurrencyAmount;
    for (const auto& [card, amount] : fixed.AllChestCardOverrides)
        contents.CardRewards[card->RarityType].push_back({card.name(), amount});
    for (const auto& [wumble, amount] : fixed.AllChestMetaWumbleOverrides)
        contents.MetaWumbleRewards[wumble->RarityType].push_back({wumble->Id, amount});
    return contents;
}
}  // namespace

ChestRewardContents ChestFactory::RollChestContents(const ChestRequest& request) const {
    if (const auto* fixed = request.fixedContents.get()) return giveGuaranteedRewards(*fixed);
    const AllChestSettings& all = GetAllChestSetting(request.forceMainGame ? ConfigService::DEFAULT_ID : "");
    const ChestSettings& chest = all.GetChestSettings(request.chestType);
    ChestRewardContents contents;
    contents.ChestType = request.chestType;
    contents.CurrencyRewards = chest.GetAllCurrencyRewards(request.levelProgression);

    std::vector<std::string> guaranteed = request.guaranteedCards;
    std::erase(guaranteed, "");
    const auto cardCounts =
        chest.GetNumberOfCardsToReward(request.levelProgression, *_cardService, request.forceMainGame);
    rollRarities(contents.CardRewards, cardCounts, CardRarityTypes::Common, [&](CardRarityTypes rarity, int copies) {
        const std::vector<std::string> unlocked =
            _cardService->GetAllUnlockedCardsOfRarity(rarity, request.forceMainGame);
        if (unlocked.empty()) return std::vector<CardCopies>();
        const int picks = std::min(all.GetCardRaritySplitSettings(rarity).GetPicks(copies), int(unlocked.size()));
        return rollCards(unlocked, picks, copies, guaranteed);
    });
    LimitUniqueEntries(contents.CardRewards);

    const std::string campaign = request.forceMainGame ? ConfigService::DEFAULT_ID : _activeCampaign->Id();
    auto wumbleCounts = chest.GetNumberOfMetaWumblesToReward(request.levelProgression);
    for (auto& [rarity, copies] : wumbleCounts) {
        const auto* promise = chest.GetRewardSettingsForRarity(rarity);
        if (promise && promise->ChanceOfOneMore > 0 && GameRandom->NextFloat() < promise->ChanceOfOneMore) ++copies;
    }
    rollRarities(contents.MetaWumbleRewards, wumbleCounts, MetaWumbleRarityTypes::Rare,
                 [&](MetaWumbleRarityTypes rarity, int copies) {
                     const int picks = all.GetMetaWumbleRaritySplitSettings(rarity).GetPicks(copies);
                     return rollMetaWumbles(_metaWumbles->GetAllUnlockedWumblesOfRarity(rarity, picks, campaign),
                                            copies);
                 });
    LimitUniqueEntries(contents.MetaWumbleRewards);
    return contents;
}
