#include "level/buildings/IncomeGeneratorCards.h"

#include <algorithm>

#include "core/save/PlayerCurrencies.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/api/ObstacleGridObject.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"

const CardData& IncomeGeneratorCards::AutomationCardData() const {
    const CardRarityTypes rarity = _levelData.RequiredCardRarity;
    for (const Asset<CardData>& linked : _settings.CardDirectIncomeMultipliers) {
        if (linked->RarityType == rarity) return *linked;
    }
    throw Error("{} has no {} card", _settings.name(), enumName(rarity));
}

CardInstance* IncomeGeneratorCards::GetAutomationCard() const {
    const CardData& data = AutomationCardData();
    CardInstance* card = _scope->get<CardService>().GetCardInstance(data.nameView());
    if (!card && data.Enabled)
        logError("Card for automating could not be found: {} for factory {}", enumName(data.RarityType),
                 _settings.name());
    return card;
}

bool IncomeGeneratorCards::CanBeAutomated() const {
    const CardInstance* card = GetAutomationCard();
    if (!card || !card->OwnsCard()) return false;
    const int level = _levelData.RequiredCardLevel;
    if (card->CardLevel() >= level) return true;
    return card->CardAmount() >= card->GetTotalUpgradeCostCards(level, false) &&
           _playerCurrencies->CanAfford(card->CurrencyToUpgrade(), card->GetTotalUpgradeCostPotions(level));
}

std::vector<const CardData*> IncomeGeneratorCards::LinkedCards(bool (*matches)(const CardInstance&)) const {
    std::vector<const CardData*> cards;
    for (const Asset<CardData>& linked : _settings.CardDirectIncomeMultipliers) {
        const CardInstance* card = _scope->get<CardService>().GetCardInstance(linked->nameView());
        if (!card || !matches(*card)) continue;
        const auto place = std::ranges::upper_bound(cards, linked->RarityType, std::greater(), &CardData::RarityType);
        cards.insert(place, linked.get());
    }
    return cards;
}

std::vector<const CardData*> IncomeGeneratorCards::CanUpgradeAnyLinkedCards() const {
    return LinkedCards([](const CardInstance& card) {
        return !card.IsMaxLevel() && card.HasEnoughCardsToUpgrade() && card.HasEnoughCurrencyToUpgrade();
    });
}

std::vector<const CardData*> IncomeGeneratorCards::HasEnoughCardsToUpgradeAnyLinkedCards() const {
    return LinkedCards([](const CardInstance& card) {
        return !card.IsMaxLevel() && card.HasEnoughCardsToUpgrade() && !card.HasEnoughCurrencyToUpgrade();
    });
}

std::vector<const CardData*> IncomeGeneratorCards::HasNotEnoughCardsToUpgradeAnyLinkedCards() const {
    return LinkedCards([](const CardInstance& card) { return !card.HasEnoughCardsToUpgrade(); });
}

static bool isOn(const Asset<CardData>& card) { return card->Enabled; }

bool IncomeGeneratorCards::HasAny() const { return std::ranges::any_of(_settings.CardDirectIncomeMultipliers, isOn); }

const CardData& IncomeGeneratorCards::NearestToUpgrade() const {
    const auto isOwned = [&](const CardData* card) {
        return _scope->get<CardService>().GetCardInstance(card->nameView())->OwnsCard();
    };
    for (const auto& cards : {CanUpgradeAnyLinkedCards(), HasEnoughCardsToUpgradeAnyLinkedCards(),
                              HasNotEnoughCardsToUpgradeAnyLinkedCards()}) {
        const auto found = std::ranges::find_if(cards, isOwned);
        if (found != cards.end()) return **found;
    }
    return **std::ranges::find_if(_settings.CardDirectIncomeMultipliers, isOn);
}
