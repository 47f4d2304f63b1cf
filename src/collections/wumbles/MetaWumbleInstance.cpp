#include "collections/wumbles/MetaWumbleInstance.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "core/config/ValueDefinition.h"
#include "core/save/PlayerCurrencies.h"
#include "engine/base/format.h"
#include "events/api/LTESettings.h"

static int CostOfStep(const Asset<ValueDefinition>& table, int fromLevel) {
    return table ? int(table->GetValues(fromLevel - 1)) : 0;
}

static int CostOfSteps(const Asset<ValueDefinition>& table, int fromLevel, int toLevel) {
    int sum = 0;
    for (int level = fromLevel; level < toLevel; ++level) sum += CostOfStep(table, level);
    return sum;
}

MetaWumbleInstance::MetaWumbleInstance(const MetaWumbleData& data, int index, int campaignLevelIndex,
                                       const PlayerCurrencies& currencies, Saved<AllMetaWumbleSaveData> campaign)
    : Data(data),
      WumbleDataIndex(index),
      _currencies(currencies),
      _campaignLevelIndex(campaignLevelIndex),
      _campaign(std::move(campaign)) {}

void MetaWumbleInstance::SetEventUnlocked(std::string_view eventId, LTEStates state) {
    const bool isRunning = state != LTEStates::Preview && state != LTEStates::NoMoreEvents;
    _isEventUnlocked = isRunning && !eventId.empty() && eventId == Data.EventId;
}

std::string MetaWumbleInstance::ToString() const {
    return Data.name().empty() ? format("{}.{}", _campaignLevelIndex, WumbleDataIndex) : Data.name();
}

bool MetaWumbleInstance::IsUnowned() const {
    const bool isReached = !Data.IsManualUnlocked && _campaignLevelIndex + 1 >= Data.UnlockLevel;
    return !IsOwned() && (HasWumble() || _isEventUnlocked || isReached);
}

// Also lowers `LastNewSeenAmount`: if it differed from the number of new Wumbles, the tab would show its badge.
void MetaWumbleInstance::WumbleSeen() {
    if (!IsOwned() || !std::exchange(_saveData->IsNew, false)) return;
    _campaign->LastNewSeenAmount = std::max(0, _campaign->LastNewSeenAmount - 1);
}

std::optional<int> MetaWumbleInstance::FlagThatWakes(const LTESettings& event, int flagsAlreadyCollected) const {
    if (IsOwned()) return std::nullopt;
    return event.CanActivateMagicWumble(flagsAlreadyCollected, GetAmountNeededToActivate());
}

int MetaWumbleInstance::GetNextUpgradeCostMetaWumble() const {
    if (IsMaxLevel()) return 0;
    return IsOwned() ? CostOfStep(Data.MetaWumbleValuesDefinitions, WumbleLevel()) : Data.AmountToActivate;
}

int MetaWumbleInstance::GetNextUpgradeCostCurrency() const {
    return IsMaxLevel() ? 0 : CostOfStep(Data.CurrencyValuesDefinitions, WumbleLevel());
}

bool MetaWumbleInstance::HasEnoughCurrencyToUpgrade() const {
    return _currencies.CanAfford(Data.CurrencyToUpgrade, GetNextUpgradeCostCurrency());
}

bool MetaWumbleInstance::CanUpgrade() const {
    return !IsMaxLevel() && HasEnoughMetaWumblesToUpgrade() && HasEnoughCurrencyToUpgrade();
}

int MetaWumbleInstance::GetMissingMetaWumblesToUpgrade() const {
    return std::max(0, GetNextUpgradeCostMetaWumble() - Amount());
}

int MetaWumbleInstance::GetMissingCurrencyToUpgrade() const {
    const int cost = GetNextUpgradeCostCurrency();
    return cost - int(std::min<double>(cost, _currencies.GetCurrency(Data.CurrencyToUpgrade)));
}

int MetaWumbleInstance::GetTotalUpgradeCostMetaWumbles(int desiredLevel, bool ignoreOwnedState) const {
    if (!HasWumble() && !ignoreOwnedState) return 0;
    if (IsOwned()) return GetTotalUpgradeCostMetaWumbles(WumbleLevel(), desiredLevel);
    return Data.AmountToActivate + GetTotalUpgradeCostMetaWumbles(1, desiredLevel);
}

int MetaWumbleInstance::GetTotalUpgradeCostCurrency(int desiredLevel) const {
    return HasWumble() ? GetTotalUpgradeCostCurrency(std::max(1, WumbleLevel()), desiredLevel) : 0;
}

int MetaWumbleInstance::GetTotalUpgradeCostMetaWumbles(int fromLevel, int toLevel) const {
    return CostOfSteps(Data.MetaWumbleValuesDefinitions, fromLevel, toLevel);
}

int MetaWumbleInstance::GetTotalUpgradeCostCurrency(int fromLevel, int toLevel) const {
    return CostOfSteps(Data.CurrencyValuesDefinitions, fromLevel, toLevel);
}

bool MetaWumbleInstance::CanBeUpgradedTo(int desiredLevel) const {
    if (!IsOwned()) return false;
    if (WumbleLevel() >= desiredLevel) return true;
    return Amount() >= GetTotalUpgradeCostMetaWumbles(desiredLevel) &&
           _currencies.CanAfford(Data.CurrencyToUpgrade, GetTotalUpgradeCostCurrency(desiredLevel));
}

void MetaWumbleInstance::AddMetaWumbles(int amount) {
    _saveData->Amount = int(std::clamp<int64_t>(int64_t(Amount()) + amount, 0, INT_MAX));
    if (IsOwned() || Amount() < Data.AmountToActivate) return;
    _saveData->Level = 1;
    _saveData->Amount -= Data.AmountToActivate;
}

bool MetaWumbleInstance::IncreaseWumbleLevel() {
    if (IsMaxLevel()) return false;
    ++_saveData->Level;
    return true;
}
