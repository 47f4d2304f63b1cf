#include "backend/inventory/PlayFabInventoryAdapter.h"

#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "outside/BackendClient.h"

Task<std::vector<CatalogItem>> PlayFabInventoryAdapter::GetCatalogAsync(std::string catalogVersion) {
    co_await _server.Authentication.VerifyLoggedIn();
    if (catalogVersion.empty()) catalogVersion = _server.PlayFabVersion.CatalogVersion;
    Answer<std::vector<CatalogItem>> answer = co_await _client->GetCatalogItems(catalogVersion);
    VerifyPlayFabError(answer.Error);
    co_return std::move(answer.Result);
}

Task<PlayFabInventory> PlayFabInventoryAdapter::GetInventoryAsync(bool freshFetch) {
    co_await _server.Authentication.VerifyLoggedIn();
    if (freshFetch) {
        const Answer<UserInventory> answer = co_await _client->GetUserInventory();
        VerifyPlayFabError(answer.Error);
        co_return PlayFabInventory(answer.Result);
    }
    if (const PlayerInfo* info = _server.Authentication.LoginResultInfo()) co_return PlayFabInventory(info->Inventory);
    LogWarning(*this, "LoginResultInfo is null and will affect the GetUserInventoryResult.");
    co_return PlayFabInventory();
}

Task<std::vector<ItemInventoryQuantity>> PlayFabInventoryAdapter::RevokeItemsAsync(
    std::vector<ItemInventoryQuantity> items) {
    co_await _server.Authentication.VerifyLoggedIn();
    std::vector<Task<bool>> consuming;  // the calls run in parallel
    for (const ItemInventoryQuantity& each : items) consuming.push_back(Consume(each.Item.ItemInstanceId));
    std::vector<ItemInventoryQuantity> notConsumed;
    for (size_t i = 0; i < items.size(); ++i) {
        if (!co_await consuming[i]) notConsumed.push_back(std::move(items[i]));
    }
    co_return notConsumed;
}

Task<bool> PlayFabInventoryAdapter::Consume(std::string itemInstanceId) {
    std::string problem;
    try {
        const Answer<> answer = co_await _client->ConsumeItem(itemInstanceId, 1);
        if (!answer.Error) co_return true;
        problem = answer.Error->Report();
    } catch (const ConnectionError& error) {
        problem = error.what();
    }
    LogError(*this, "Failed to consume item: {}", problem);
    co_return false;
}
