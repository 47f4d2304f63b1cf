#include "backend/client/User.h"

#include <utility>

#include "backend/client/BackendEvents.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "outside/BackendClient.h"

User::User(PlayFabUser userData, PlayFabServerAdapter& server, IBackendClient& client)
    : UserData(std::move(userData)), _server(server), _client(client) {
    on([this](const CloudscriptErrorEvent&) { run(FetchInventory()); });
}

void User::Load(const PlayerInfo& info, const LoginDataFetchSettings& wanted) {
    if (wanted.Inventory) UpdateInventory(info.Inventory);
    if (wanted.PlayerTitleData) DownloadedUserData = info.UserData;
    if (!wanted.Statistics) return;
    const auto isDev = info.PlayerStatistics.find("isDev");
    IsDevUser = isDev != info.PlayerStatistics.end() && isDev->second > 0;
}

Task<> User::FetchInventory() {
    co_await _server.Authentication.VerifyLoggedIn();
    Answer<UserInventory> answer = co_await _client.GetUserInventory();
    VerifyPlayFabError(answer.Error);
    UpdateInventory(std::move(answer.Result));
}

void User::UpdateInventory(UserInventory inventory) {
    const UserInventory before = std::exchange(Inventory, std::move(inventory));
    for (const auto& [code, amount] : before.VirtualCurrency) {
        const int now = GetCurrencyAmount(code);
        if (now > amount) publish(CurrencyReceivedEvent{code, now - amount});
        if (now < amount) publish(CurrencySpentEvent{code, amount - now});
    }
    publish(UserDataUpdatedEvent());
}

int User::GetCurrencyAmount(const std::string& currencyCode) const {
    const auto found = Inventory.VirtualCurrency.find(currencyCode);
    return found == Inventory.VirtualCurrency.end() ? 0 : found->second;
}
