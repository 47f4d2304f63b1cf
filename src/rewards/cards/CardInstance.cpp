#include "rewards/cards/CardInstance.h"

#include <algorithm>

#include "core/save/CampaignProgress.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/data/CardSaveData.h"
#include "core/util/Numbers.h"
#include "rewards/api/StatMessages.h"

static int sumOfCosts(const ValuesPerLevel& costs, int fromLevel, int toLevel) {
    double sum = 0;
    for (int level = fromLevel; level < toLevel; ++level) sum += Truncate<int>(costs.GetValues(level - 1));
    return Truncate<int>(sum);
}

CardInstance::CardInstance(const struct CardData& card, const CardCostData& costs, int index)
    : _card(card),
      _id(card.name()),
      _copyCosts(costs.CardCost.CurveOf(card.RarityType)),
      _currencyCosts(costs.PotionCost.CurveOf(card.RarityType)),
      _index(index) {}

int CardInstance::CardLevel() const { return _record ? _record->CardLevel : 0; }
int CardInstance::CardAmount() const { return _record ? _record->CardAmount : 0; }
bool CardInstance::IsNewCard() const { return _record && _record->IsNewCard; }
void CardInstance::RemoveCards(int count) { _record->CardAmount -= count; }

bool CardInstance::Locked() const {
    return !OwnsCard() && (IsManuallyUnlocked() || _campaignProgress->CurrentLevelIndex() + 1 < UnlockLevel());
}

double CardInstance::GetCurrentValueModifier() const { return _card.StatValueDefinition.GetValues(LevelIndex()); }

double CardInstance::GetNextValueModifier() const {
    return IsMaxLevel() ? 0 : _card.StatValueDefinition.GetValues(LevelIndex() + 1);
}

double CardInstance::GetPreviousValueModifier() const {
    return CardLevel() < 2 ? 0 : _card.StatValueDefinition.GetValues(LevelIndex() - 1);
}

int CardInstance::GetNextUpgradeCostCards() const {
    return IsMaxLevel() ? 0 : Truncate<int>(_copyCosts.GetValues(LevelIndex()));
}

int CardInstance::GetNextUpgradeCostCurrency() const {
    return IsMaxLevel() ? 0 : Truncate<int>(_currencyCosts.GetValues(LevelIndex()));
}

bool CardInstance::HasEnoughCurrencyToUpgrade() const {
    return _playerCurrencies->CanAfford(CurrencyToUpgrade(), GetNextUpgradeCostCurrency());
}

bool CardInstance::CanUpgrade() const {
    return OwnsCard() && !IsMaxLevel() && HasEnoughCardsToUpgrade() && HasEnoughCurrencyToUpgrade();
}

int CardInstance::GetMissingCardsToUpgrade() const { return std::max(0, GetNextUpgradeCostCards() - CardAmount()); }

int CardInstance::GetMissingCurrencyToUpgrade() const {
    return std::max(0,
                    GetNextUpgradeCostCurrency() - Truncate<int>(_playerCurrencies->GetCurrency(CurrencyToUpgrade())));
}

int CardInstance::GetTotalUpgradeCostCards(int desiredLevel, bool ignoreOwnedState) const {
    return OwnsCard() || ignoreOwnedState ? sumOfCosts(_copyCosts, LevelIndex() + 1, desiredLevel) : 0;
}

int CardInstance::GetTotalUpgradeCostCards(int fromLevel, int toLevel) const {
    return sumOfCosts(_copyCosts, fromLevel, toLevel);
}

int CardInstance::GetTotalUpgradeCostPotions(int desiredLevel) const {
    return OwnsCard() ? sumOfCosts(_currencyCosts, CardLevel(), desiredLevel) : 0;
}

int CardInstance::GetTotalUpgradeCostPotions(int fromLevel, int toLevel) const {
    return sumOfCosts(_currencyCosts, fromLevel, toLevel);
}

void CardInstance::CardSeen() {
    if (!OwnsCard()) return;
    _collection->EndNewness(*_record);
    publish(CardUpdatedEvent{_id});
}

bool CardInstance::IncreaseCardLevel() {
    if (IsMaxLevel()) return false;
    ++_record->CardLevel;
    return true;
}

void CardInstance::AddCards(int count) {
    _record->CardAmount = std::max(0, Truncate<int>(double(_record->CardAmount) + count));
    _collection->EndNewness(*_record);
}

void CardInstance::SetActiveBadge(bool active) {
    _active = active;
    BadgesUpdated();
}

void CardInstance::SetRecommendedBadge(bool recommended) {
    _recommended = recommended;
    BadgesUpdated();
}

std::vector<std::string> CardInstance::GetBadgingTags() const {
    if (IsRecommendedBadge()) return {"RecommendedCardBadge"};
    if (IsActiveBadge()) return {"ActiveCardBadge"};
    return {};
}
