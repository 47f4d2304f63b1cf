#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"
#include "core/util/OrderedMap.h"
#include "rewards/api/Copies.h"

// What a chest holds of one rarity, and who can get it.
template <class Id>
struct ChestShare {
    std::vector<Copies<Id>> Certain;  // these are inside, with so many copies at least
    std::vector<Id> Candidates;       // so many kinds of these are drawn, and get the other copies
    int Kinds = 0, OtherCopies = 0;
    int Promised = 0;  // so many of the kinds are the first candidates, whatever is drawn
    float Chance = 1;  // that any of it is inside

    int Total() const {
        int total = OtherCopies;
        for (const Copies<Id>& each : Certain) total += each.Amount;
        return total;
    }
    // How likely each one is to be inside.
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

// What a chest holds before it is rolled, the rarest first. The roll draws from this, panels promise it, and the odds
// are read from it.
struct ChestRewardPreview {
    enum ChestTypes ChestType {};
    OrderedMap<CurrencyTypes, double> CurrencyRewardsRanges;
    OrderedMap<CardRarityTypes, ChestShare<std::string>> CardRewards;
    OrderedMap<MetaWumbleRarityTypes, ChestShare<ElementId>> MetaWumbleRewards;

    int TotalCardRewards() const { return CertainCopies(CardRewards); }
    int TotalMetaWumbleRewards() const { return CertainCopies(MetaWumbleRewards); }

private:
    template <class Shares>
    static int CertainCopies(const Shares& shares) {
        int total = 0;
        for (const auto& [rarity, share] : shares) total += share.Chance < 1 ? 0 : share.Total();
        return total;
    }
};
