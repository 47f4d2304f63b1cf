#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"
#include "core/util/OrderedMap.h"
#include "rewards/api/Copies.h"

// Describes which cards or Wumbles of one rarity a chest can contain. Some are guaranteed, others are random.
template <class Id>
struct ChestRarityPool {
    std::vector<Copies<Id>> Certain;  // guaranteed if the chest contains this rarity, with at least this many copies
    // The chest also contains `Kinds` different Candidates, which share the `OtherCopies`.
    std::vector<Id> Candidates;
    int Kinds = 0, OtherCopies = 0;
    int Promised = 0;  // the first `Promised` Candidates are always picked
    float Chance = 1;  // probability (0…1) that the chest contains this rarity; meaningless if Total() is 0

    int Total() const {
        int total = OtherCopies;
        for (const Copies<Id>& each : Certain) total += each.Amount;
        return total;
    }
    // Returns the probability (0…1) of each card or Wumble being in the chest.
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

// Describes what a chest can contain. The contents are rolled from this preview, and panels show its odds, so that both
// match. Unless the contents are fixed, the rarest come first.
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
