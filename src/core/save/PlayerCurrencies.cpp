#include "core/save/PlayerCurrencies.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SaveData.h"
#include "core/text/LetterCase.h"
#include "core/util/Numbers.h"
#include "engine/base/error.h"
#include "engine/base/log.h"

PlayerCurrencies::PlayerCurrencies() {
    on(&PlayerCurrencies::GrantCurrency);
    on([this](const DebugCurrencyValueChangedEvent& message) {
        _freePurchaseMode = message.FreeCoinPurchaseMode.value_or(_freePurchaseMode);
    });
}

// Returns the map that holds this currency's balance. Gold is kept per level, most other currencies per campaign, and
// some per account.
std::map<CurrencyTypes, double>& PlayerCurrencies::Balances(CurrencyTypes type, bool forceMainCampaign) const {
    const Saved<CampaignData> campaign = forceMainCampaign ? _playerDataService->MainSection<CampaignData>()
                                                           : _playerDataService->Section<CampaignData>();
    switch (type) {
        case CurrencyTypes::Gem:
        case CurrencyTypes::BattlePassPoints: return _playerDataService->GetSaveData()->PlayerAccountData->Currencies;
        case CurrencyTypes::Gold: return campaign->CurrentLevelState->Currencies;
        case CurrencyTypes::Elixir:
        case CurrencyTypes::Flag:
        case CurrencyTypes::Trophy:
        case CurrencyTypes::Syrup: return campaign->Currencies;
    }
    throw Error("There is no currency of the type {}", type);
}

double PlayerCurrencies::GetCurrency(CurrencyTypes type, bool forceMainCampaign) const {
    if (!_playerDataService->GetSaveData()) {
        logError("Tried to get currency before save data was loaded!");
        return 0;
    }
    const auto& balances = Balances(type, forceMainCampaign);
    const auto balance = balances.find(type);
    return balance == balances.end() ? 0 : balance->second;
}

bool PlayerCurrencies::CanAfford(CurrencyTypes type, double amount) const {
    return _freePurchaseMode || amount <= GetCurrency(type, false);
}

static void reportClaim(const GrantCurrencyEvent& message) {
    Json reward = Json::object();
    reward.set("value", message.Amount);
    reward.set("currency", LowerCaseName(message.Type));
    ClaimAnalyticEvent claim{.ClaimSource = message.AnalyticsClaimSource,
                             .ClaimSourceParameters = message.AnalyticsClaimSourceParameters};
    if (claim.ClaimSource.empty()) claim.ClaimSource = "grantCurrency";
    claim.Rewards.set("r1", std::move(reward));
    publish(claim);
}

void PlayerCurrencies::GrantCurrency(const GrantCurrencyEvent& message) {
    if (!_playerDataService->GetSaveData()) throw Error("Tried to add currency before save data was loaded!");
    if (!std::isfinite(message.Amount)) {  // a save can hold only finite numbers
        return logError("Tried to add {} {}!", message.Amount, enumName(message.Type));
    }
    if (!message.AnalyticsClaimSourceParameters.isNull()) reportClaim(message);
    double& balance = Balances(message.Type, message.ForceMainGame)[message.Type];
    balance = std::clamp(balance + RoundHalfEven(message.Amount), 0.0, DBL_MAX);

    // Gold is granted too often to request a save each time. The next save includes it anyway.
    if (message.Type == CurrencyTypes::BattlePassPoints) {
        publish(BattlePassItemsUpdated{});
    } else if (message.Type != CurrencyTypes::Gold) {
        publish(
            SaveGameEvent{.EndOfFrame = true, .HasPlayed = true, .Source = enumName(message.Type) + " Currency Added"});
    }
    if (message.Type == CurrencyTypes::Syrup) publish(SyrupCurrencyUpdatedEvent{});
    publish(CurrencyUpdatedEvent{message.Type});
}

void PlayerCurrencies::Purchase(CurrencyTypes currencyType, double cost, Callback<> onSuccess) {
    if (!_playerDataService->GetSaveData()) throw Error("Tried to purchase upgrade before save data was loaded!");
    if (!_freePurchaseMode) {
        if (!std::isfinite(cost) || cost > GetCurrency(currencyType, false)) {
            throw Error("Tried to purchase upgrade with insufficient funds! Button should be disabled smh...");
        }
        auto& balances = Balances(currencyType, false);
        if (const auto balance = balances.find(currencyType); balance != balances.end())
            balance->second = std::min(balance->second - cost, DBL_MAX);  // debug pages may pass a negative cost
    }
    if (currencyType == CurrencyTypes::Gem) publish(UIGemPurchaseEvent{.AmountSpent = cost});
    if (currencyType == CurrencyTypes::Syrup) publish(SyrupCurrencyUpdatedEvent{});
    publish(CurrencyUpdatedEvent{currencyType});
    onSuccess();
    publish(SaveGameEvent{.HasPlayed = true, .Source = enumName(currencyType) + " Currency Purchased"});
}
