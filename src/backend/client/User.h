#pragma once
#include "backend/client/PlayFabAuthenticationAdapter.h"
#include "backend/inventory/PlayFabInventory.h"

// The player who is logged in, with what the backend has of them. Publishes UserDataUpdatedEvent after each update of
// the inventory, and CurrencyReceivedEvent or CurrencySpentEvent for each currency whose known amount has changed.
class User : public LivingObject {
public:
    User(PlayFabUser userData, PlayFabServerAdapter& server, const CatalogFilterService& catalog);
    ~User() override { end(); }

    PlayFabUser UserData;
    bool IsNewUser() const { return UserData.NewUser; }
    bool IsDevUser() const { return _isDevUser; }
    void SetDeveloperUser(bool isDeveloper = true);

    TextMap DownloadedUserData;  // the JSON text of each value that came with the login
    Json FastUserData;           // the objects, once they are fetched
    std::optional<std::map<std::string, int>> Statistics;
    std::optional<PlayFabInventory> Inventory;  // is replaced as a whole: keep no pointer into it across a wait
    int GetCurrencyAmount(const std::string& currencyCode) const;

    Task<> FetchInventory(bool freshFetch);  // without `freshFetch`, takes the inventory that came with the login
    Task<> FetchFastUserDataAsync();
    // These functions read the answer to the login. They return false if there is none.
    bool FetchPlayerTitleData();
    bool FetchStatistics();
    // Consumes one use of each item on the backend. The caller must have lowered the counts in `Inventory`. Returns the
    // items that may not have been consumed.
    Task<std::vector<ItemInventoryQuantity>> RevokeItemsAsync(std::vector<ItemInventoryQuantity> items);

    // Functions on the backend report changes as members of their results. Whoever calls such a function must pass each
    // of these members to the callback that has its name here.
    static inline PerGame<std::map<std::string, Callback<const Json&>>> CustomUpdaterCallbacks;
    void UpdateInventory(PlayFabInventory inventory);
    void UpdateCurrencyInventory(const PlayFabInventory& inventory);  // takes over only the currencies
    // If the report does not fit, fetches the inventory and throws.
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
