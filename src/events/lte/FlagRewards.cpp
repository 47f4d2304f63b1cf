#include "events/lte/FlagRewards.h"

#include <algorithm>

#include "collections/outfits/PetOutfitsService.h"
#include "core/util/Numbers.h"
#include "rewards/api/RewardData.h"
#include "rewards/cards/ICardInfo.h"

double FlagRewardMultiplier(const RewardData& reward, const ICardInfo& cards) {
    using enum RewardTypes;
    const RewardTypes kind = reward.RewardType();
    if (kind != DirectCurrency && kind != Card && kind != SpecificCard) return 1;
    return cards.TryGetStatCardValue(CardStatTypes::GlobalFlagRewardsIncrease, true).value_or(1);
}

std::shared_ptr<const RewardData> ScaledFlagReward(std::shared_ptr<const RewardData> reward, const ICardInfo& cards) {
    const double multiplier = FlagRewardMultiplier(*reward, cards);
    const auto scaled = [&](int count) { return Truncate<int>(RoundHalfEven(float(count * multiplier))); };
    if (const auto* currency = dynamic_cast<const RewardCurrency*>(reward.get()))
        return std::make_shared<RewardCurrency>(currency->CurrencyType, RoundHalfEven(currency->Amount * multiplier));
    if (const auto* any = dynamic_cast<const RewardCard*>(reward.get()))
        return std::make_shared<RewardCard>(any->CardType, scaled(any->CardAmount));
    if (const auto* card = dynamic_cast<const RewardSpecificCard*>(reward.get()))
        return std::make_shared<RewardSpecificCard>(card->CardID, scaled(card->CardAmount));
    return reward;
}

const PetOutfitInstance* NextOutfitOfCard(std::string_view cardId, PetOutfitsService& outfits) {
    for (const PetOutfitInstance& outfit : outfits.AllOutfits()) {
        const Asset<CardData>& card = outfit.Data.CardRequiredToUnlock;
        if (!card || card->CardID() != cardId) continue;
        const std::vector<PetOutfitInstance*> group = outfits.VariantsOf(outfit.GroupData);
        const auto locked = std::ranges::find_if_not(group, &PetOutfitInstance::IsUnlocked);
        return locked == group.end() ? group.front() : *locked;
    }
    return nullptr;
}
