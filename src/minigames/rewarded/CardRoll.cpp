#include "minigames/rewarded/CardRoll.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/util/Random.h"
#include "engine/base/log.h"
#include "rewards/chests/ChestRoom.h"

CONTENT(MiniGameCardDistributionSettings, CardDistributionData)

std::vector<int> MiniGameCardDistributionSettings::GetCardDistribution(
    int totalCards, const OrderedMap<CardRarityTypes, int>& forcedAmounts) const {
    std::vector<int> shares;
    int remainder = totalCards;
    float weights = 0;
    for (const auto& entry : CardDistributionData) {
        const int* forced = forcedAmounts.Find(entry.CardRarityType);
        remainder -= shares.emplace_back(forced ? *forced : 0);
        weights += std::max(0.f, entry.PercentageOfTotal);
    }
    int* common = nullptr;
    for (size_t i = 0; i < shares.size(); ++i) {
        const auto& entry = CardDistributionData[i];
        if (entry.PercentageOfTotal > 0)
            shares[i] += int(std::floor(entry.PercentageOfTotal / weights * float(remainder)));
        if (entry.CardRarityType == CardRarityTypes::Common) common = &shares[i];
    }
    if (common) *common += totalCards - std::reduce(shares.begin(), shares.end());
    return shares;
}

void MiniGameCardDistributionSettings::DebugLogDistribution() const {
    for (int total = 50; total < 500; total += 50) {
        const std::vector<int> shares = GetCardDistribution(total);
        std::string text;
        for (size_t i = 0; i < shares.size(); ++i)
            text += format("Rarity: {} - Amount {} \n", enumName(CardDistributionData[i].CardRarityType), shares[i]);
        logInfo("{}Total: {} - Initial Total {} \n", text, std::reduce(shares.begin(), shares.end()), total);
    }
}

void MiniGameCardDistributionSettings::Loaded(const Json& json, FieldReader& reader) {
    const auto entriesOf = [this](CardRarityTypes rarity) {
        return std::ranges::count(CardDistributionData, rarity, &::CardDistributionData::CardRarityType);
    };
    if (!entriesOf(CardRarityTypes::Common)) reader.error(json, "the table needs an entry for Common");
    for (const auto& entry : CardDistributionData) {
        if (entriesOf(entry.CardRarityType) > 1)
            return reader.error(json, format("the table has {} twice", enumName(entry.CardRarityType)));
    }
}

namespace {

using CardPools = OrderedMap<CardRarityTypes, std::vector<std::string>>;

int KindsOf(const CardDistributionData& entry, int share, size_t pool, size_t forced) {
    const size_t wanted = share >= entry.ThreeCardSplit ? 3 : share >= entry.TwoCardSplit ? 2 : 1;
    return int(std::max(std::min(wanted, pool), forced));
}

// Picks the cards of one rarity.
class RarityRoll {
public:
    RarityRoll(std::vector<std::string> pool, std::vector<CardCopies> forced)
        : _pool(std::move(pool)), _forced(std::move(forced)) {}

    // Splits `share` copies among up to `kinds` different cards. Forced cards are picked first, with their own amounts,
    // even if there are more than `kinds` of them. Returns how many of the picked copies count towards the total.
    int Roll(int kinds, int share) {
        int left = share;
        for (int i = 1; i < kinds; ++i) left -= Pick(left <= 3 ? 1 : GameRandom->Range(1, left - 1));
        if (left > 0 && !_pool.empty()) left -= Pick(left);
        while (!_forced.empty()) Pick(0);
        return share - left;
    }

    std::vector<CardCopies> Picks;

private:
    int Pick(int amountOfARandomOne) {
        if (_forced.empty()) {
            Picks.push_back({_pool[size_t(GameRandom->NextInt(int(_pool.size())))], amountOfARandomOne});
        } else {
            Picks.push_back(_forced.front());
            _forced.erase(_forced.begin());
            logInfo("MiniGame forced reward given {}", Picks.back().Id);
        }
        std::erase(_pool, Picks.back().Id);
        return Picks.back().Amount;
    }

    std::vector<std::string> _pool;
    std::vector<CardCopies> _forced;
};

// Adds the remaining copies to the common cards that were rolled, or to another rarity if there are none. If nothing
// was rolled at all, a random card gets the copies.
void PlaceLeftovers(int left, CardsByRarity& rolled, const CardPools& pools) {
    if (rolled.empty()) {
        const auto pool = std::ranges::find_if(pools, [](const auto& each) { return !each.second.empty(); });
        if (pool == pools.end()) return;
        rolled[pool->first] = {{pool->second[size_t(GameRandom->NextInt(int(pool->second.size())))], 0}};
    }
    std::vector<CardCopies>* common = rolled.Find(CardRarityTypes::Common);
    SpreadOver(common ? *common : rolled.begin()->second, left);
}

}  // namespace

CardsByRarity RollMiniGameCards(int totalCards, const MiniGameCardDistributionSettings& distribution,
                                OrderedMap<CardRarityTypes, std::vector<std::string>> pools, CardsByRarity forced) {
    OrderedMap<CardRarityTypes, int> forcedAmounts;
    for (const auto& [rarity, cards] : forced) {
        for (const CardCopies& card : cards) forcedAmounts[rarity] += card.Amount;
    }
    const std::vector<int> shares = distribution.GetCardDistribution(totalCards, forcedAmounts);
    OrderedMap<CardRarityTypes, int> kinds;
    for (size_t i = 0; i < shares.size(); ++i) {
        const CardDistributionData& entry = distribution.CardDistributionData[i];
        const CardRarityTypes rarity = entry.CardRarityType;
        if (shares[i] > 0) kinds[rarity] = KindsOf(entry, shares[i], pools[rarity].size(), forced[rarity].size());
    }
    LimitUniqueEntries(kinds);
    CardsByRarity rolled;
    int left = totalCards;
    for (size_t i = 0; i < shares.size(); ++i) {
        if (shares[i] < 1) continue;
        const CardRarityTypes rarity = distribution.CardDistributionData[i].CardRarityType;
        RarityRoll roll(pools[rarity], forced[rarity]);
        left -= roll.Roll(kinds[rarity], shares[i]);
        if (!roll.Picks.empty()) rolled[rarity] = std::move(roll.Picks);
    }
    if (left > 0) PlaceLeftovers(left, rolled, pools);
    return rolled;
}
