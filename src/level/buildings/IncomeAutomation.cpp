#include <algorithm>

#include "core/save/IPlayerDataService.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"

// The cards of a generator, one of which lets it work by itself.

CardInstance* IncomeGeneratorInstance::GetAutomationCard() const {
    const CardRarityTypes rarity = _levelData.RequiredCardRarity;
    for (const Asset<CardData>& linked : Settings.CardDirectIncomeMultipliers) {
        if (linked->RarityType != rarity) continue;
        CardInstance* card = _scope->get<CardService>().GetCardInstance(linked->nameView());
        if (!card)
            logError("Card for automating could not be found: {} for factory {}", enumName(rarity), Settings.name());
        return card;
    }
    throw Error("{} has no {} card", Settings.name(), enumName(rarity));
}

bool IncomeGeneratorInstance::CanBeAutomated() const {
    const CardInstance* card = GetAutomationCard();
    if (!card || !card->OwnsCard()) return false;
    const int level = _levelData.RequiredCardLevel;
    if (card->CardLevel() >= level) return true;
    return card->CardAmount() >= card->GetTotalUpgradeCostCards(level, false) &&
           _playerDataService->CanAfford(card->CurrencyToUpgrade(), card->GetTotalUpgradeCostPotions(level));
}

std::vector<const CardData*> IncomeGeneratorInstance::LinkedCards(bool (*matches)(const CardInstance&)) const {
    std::vector<const CardData*> cards;
    for (const Asset<CardData>& linked : Settings.CardDirectIncomeMultipliers) {
        const CardInstance* card = _scope->get<CardService>().GetCardInstance(linked->nameView());
        if (!card || !matches(*card)) continue;
        const auto place = std::ranges::upper_bound(cards, linked->RarityType, std::greater(), &CardData::RarityType);
        cards.insert(place, linked.get());
    }
    return cards;
}

std::vector<const CardData*> IncomeGeneratorInstance::CanUpgradeAnyLinkedCards() const {
    return LinkedCards([](const CardInstance& card) {
        return !card.IsMaxLevel() && card.HasEnoughCardsToUpgrade() && card.HasEnoughCurrencyToUpgrade();
    });
}

std::vector<const CardData*> IncomeGeneratorInstance::HasEnoughCardsToUpgradeAnyLinkedCards() const {
    return LinkedCards([](const CardInstance& card) {
        return !card.IsMaxLevel() && card.HasEnoughCardsToUpgrade() && !card.HasEnoughCurrencyToUpgrade();
    });
}

std::vector<const CardData*> IncomeGeneratorInstance::HasNotEnoughCardsToUpgradeAnyLinkedCards() const {
    return LinkedCards([](const CardInstance& card) { return !card.HasEnoughCardsToUpgrade(); });
}
