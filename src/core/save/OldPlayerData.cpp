// What the purse and the levels answer now, for those who still ask the save.
#include "core/config/ActiveCampaign.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/PlayerDataService.h"
#include "core/save/PlayerLevels.h"

double PlayerDataService::GetCurrency(CurrencyTypes type, bool forceMainCampaign) {
    return _scope->get<PlayerCurrencies>().GetCurrency(type, forceMainCampaign);
}
bool PlayerDataService::CanAfford(CurrencyTypes type, double amount) {
    return _scope->get<PlayerCurrencies>().CanAfford(type, amount);
}
void PlayerDataService::Purchase(CurrencyTypes currencyType, double cost, Callback<> onSuccess) {
    _scope->get<PlayerCurrencies>().Purchase(currencyType, cost, onSuccess);
}
bool PlayerDataService::IsFreePurchaseModeActive() const {
    return _scope->get<PlayerCurrencies>().IsFreePurchaseModeActive();
}

bool PlayerDataService::SetLevelId(const std::string& levelId, int levelIndex) {
    return _scope->get<PlayerLevels>().SetLevelId(levelId, levelIndex);
}
void PlayerDataService::StartNextLevelData(const std::string& nextLevelId) {
    _scope->get<PlayerLevels>().StartNextLevelData(nextLevelId);
}
void PlayerDataService::MarkCurrentLevelCompleted() { _scope->get<PlayerLevels>().MarkCurrentLevelCompleted(); }
std::string PlayerDataService::CurrentMainLevelId() { return _scope->get<PlayerLevels>().CurrentMainLevelId(); }
int PlayerDataService::CurrentLevelIndex() const { return _scope->get<PlayerLevels>().CurrentLevelIndex(); }
int PlayerDataService::CurrentMainLevelIndex() const { return _scope->get<PlayerLevels>().CurrentMainLevelIndex(); }
const std::string& PlayerDataService::CurrentDisplayLevelName() const {
    return _scope->get<PlayerLevels>().CurrentDisplayLevelName();
}
bool PlayerDataService::IsInLTE() const { return _activeCampaign->IsEvent(); }
int PlayerDataService::CurrentRewardProgressionLevel() const {
    return _scope->get<PlayerLevels>().CurrentRewardProgressionLevel();
}
int PlayerDataService::CurrentRewardProgressionIncrementedLevel() const {
    return _scope->get<PlayerLevels>().CurrentRewardProgressionIncrementedLevel();
}
int PlayerDataService::MainGameRewardProgressionLevel() {
    return _scope->get<PlayerLevels>().MainGameRewardProgressionLevel();
}
