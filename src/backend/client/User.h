#pragma once
#include "backend/client/PlayFabAuthenticationAdapter.h"
#include "backend/inventory/PlayFabInventory.h"

// The logged-in player, with their data from the backend. Publishes UserDataUpdatedEvent after each inventory update,
// and CurrencyReceivedEvent or CurrencySpentEvent for each known currency whose balance has changed.
class User : public LivingObject {
public:
    User(PlayFabUser userData, PlayFabServerAdapter& server, const CatalogFilterService& catalog);
    ~User() override { end(); }

    PlayFabUser UserData;
    bool IsNewUser() const { return UserData.NewUser; }
    bool IsDevUser() const { return _isDevUser; }
    void SetDeveloperUser(bool isDeveloper = true);

    TextMap DownloadedUserData;  // the JSON texts that were received with the login, by key
    Json FastUserData;           // the player's ObjectData, once it has been fetched
    std::optional<std::map<std::string, int>> Statistics;
    // Replaced by every update, so do not keep pointers into it across a co_await.
    std::optional<PlayFabInventory> Inventory;
    int GetCurrencyAmount(const std::string& currencyCode) const;

    Task<> FetchInventory(bool freshFetch);  // without `freshFetch`, uses the inventory received with the login
    Task<> FetchFastUserDataAsync();
    // These functions read the login response. They return false if there is none.
    bool FetchPlayerTitleData();
    bool FetchStatistics();
    // Consumes one use of each item on the backend. The caller must already have reduced the counts in `Inventory`.
    // Returns the items that may not have been consumed.
    Task<std::vector<ItemInventoryQuantity>> RevokeItemsAsync(std::vector<ItemInventoryQuantity> items);

    // Each callback applies one member of a cloud function's result, and is stored under that member's name. The
    // callbacks are not called automatically.
    static inline PerGame<std::map<std::string, Callback<const Json&>>> CustomUpdaterCallbacks;
    void UpdateInventory(PlayFabInventory inventory);
    void UpdateCurrencyInventory(const PlayFabInventory& inventory);  // updates only the currencies
    // Applies the reported changes to the inventory. If that fails, starts to fetch the inventory again and throws.
    void UpdateInventoryChanges(const Json& report);
    void UpdateStatisticChanges(const Json& changesByName);

private:
    InventoryChanges ReadInventoryChanges(const Json& report) const;
    void AddItemChange(InventoryChanges& changes, ItemInstance item) const;
    void ApplyChangesToInventory(const InventoryChanges& changes);

    PlayFabServerAdapter& _server;
    const CatalogFilterService& _catalog;
    bool _isDevUser = false;
};
