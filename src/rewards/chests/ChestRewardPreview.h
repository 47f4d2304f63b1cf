#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"
#include "core/util/OrderedMap.h"
#include "rewards/api/Copies.h"

// Says which cards or Wumbles of one rarity a chest can hold: some are certain, and others are drawn at random.
template <class Id>
struct ChestRarityPool {
    std::vector<Copies<Id>> Certain;  // each is in every chest that has this rarity, with at least this many copies
    std::vector<Id> Candidates;       // `Kinds` of these are drawn, and share the `OtherCopies`
    int Kinds = 0, OtherCopies = 0;
    int Promised = 0;  // this many Candidates, from the first on, are drawn for certain
    float Chance = 1;  // the chance that the chest holds this rarity, from 0 to 1; has no meaning if Total() is 0

    int Total() const {
        int total = OtherCopies;
        for (const Copies<Id>& each : Certain) total += each.Amount;
        return total;
    }
    // How likely each card or Wumble is to be inside, from 0 to 1.
    std::vector<std::pair<Id, float>> Odds() const {
        std::vector<std::pair<Id, float>> odds;
        for (const Copies<Id>& each : Certain) odds.emplace_back(each.Id, Chance);
        for (const Id& each : Candidates) {
            const bool isPromised = &each - Candidates.data() < Promised;
            const float share = isPromised ? 1 : float(Kinds - Promised) / float(int(Candidates.size()) - Promised);
            odds.emplace_back(each, Chance * share);
        }
        return odds;
    }
};

// Says what a chest can hold, the rarest first. The roll, the odds and the promises of panels all come from this
// preview.
struct ChestRewardPreview {
    enum ChestTypes ChestType {};
    OrderedMap<CurrencyTypes, double> CurrencyRewardsRanges;
    OrderedMap<CardRarityTypes, ChestRarityPool<std::string>> CardRewards;
    OrderedMap<MetaWumbleRarityTypes, ChestRarityPool<ElementId>> MetaWumbleRewards;

    int TotalCardRewards() const { return CertainCopies(CardRewards); }
    int TotalMetaWumbleRewards() const { return CertainCopies(MetaWumbleRewards); }

private:
    template <class Pools>
    static int CertainCopies(const Pools& pools) {
        int total = 0;
        for (const auto& [rarity, pool] : pools) total += pool.Chance < 1 ? 0 : pool.Total();
        return total;
    }
};
