#pragma once
#include "backend/inventory/PlayFabInventory.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IBackendClient;
class PlayFabServerAdapter;

// Brings the catalog and the player's inventory from the backend, and has items consumed there.
class PlayFabInventoryAdapter : public LivingObject {
public:
    explicit PlayFabInventoryAdapter(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabInventoryAdapter() override { end(); }

    // These functions throw when the backend refuses or cannot be reached.
    Task<std::vector<CatalogItem>> GetCatalogAsync(std::string catalogVersion = "");
    // Returns the player's inventory; without `freshFetch`, the one that came with the login.
    Task<PlayFabInventory> GetInventoryAsync(bool freshFetch);

    // Consumes one use of each item, whatever its count. Returns the items that may not have been consumed, and logs
    // why.
    Task<std::vector<ItemInventoryQuantity>> RevokeItemsAsync(std::vector<ItemInventoryQuantity> items);

private:
    Task<bool> Consume(std::string itemInstanceId);

    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
};
