#pragma once
#include "backend/inventory/PlayFabInventory.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IBackendClient;
class PlayFabServerAdapter;

// Downloads the catalog and the player's inventory from the backend, and consumes items there.
class PlayFabInventoryAdapter : public LivingObject {
public:
    explicit PlayFabInventoryAdapter(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabInventoryAdapter() override { end(); }

    // GetCatalogAsync and GetInventoryAsync throw if the backend rejects the request or cannot be reached.
    Task<std::vector<CatalogItem>> GetCatalogAsync(std::string catalogVersion = "");
    // Downloads the player's inventory or, without `freshFetch`, returns the one received with the login.
    Task<PlayFabInventory> GetInventoryAsync(bool freshFetch);

    // Consumes one use of each item, regardless of its count. Logs failures, and returns the items that may not have
    // been consumed.
    Task<std::vector<ItemInventoryQuantity>> RevokeItemsAsync(std::vector<ItemInventoryQuantity> items);

private:
    Task<bool> Consume(std::string itemInstanceId);

    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
};
