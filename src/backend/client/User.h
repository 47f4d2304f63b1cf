#pragma once
#include "backend/client/PlayFabAuthenticationAdapter.h"
#include "backend/inventory/PlayFabInventory.h"

// The player who is logged in, with what the backend has of them. Changes are published: UserDataUpdatedEvent, and
// CurrencyReceivedEvent and CurrencySpentEvent for the currencies that were known before.
class User : public Living {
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
    bool FetchPlayerTitleData();  // this and FetchStatistics read the login's answer; false without one
    bool FetchStatistics();
    // Consumes one use of each item on the backend. The caller must have lowered the counts in `Inventory`. Returns the
    // items that may not have been consumed.
    Task<std::vector<ItemInventoryQuantity>> RevokeItemsAsync(std::vector<ItemInventoryQuantity> items);

    // Callbacks for the changes that functions on the backend report, by the names of the members in their results.
    // Whoever calls such a function has to pass these members on.
    static inline PerGame<std::map<std::string, Callback<const Json&>>> CustomUpdaterCallbacks;
    void UpdateInventory(PlayFabInventory inventory);
    void UpdateCurrencyInventory(const PlayFabInventory& inventory);  // takes over only the currencies
    void UpdateInventoryChanges(const Json& report);  // throws if the report does not fit, and fetches the inventory
    void UpdateStatisticChanges(const Json& changesByName);

private:
    InventoryChanges ReadInventoryChanges(const Json& report) const;
    void AddItemChange(InventoryChanges& changes, ItemInstance item) const;
    void ApplyChangesToInventory(const InventoryChanges& changes);

    PlayFabServerAdapter& _server;
    const CatalogFilterService& _catalog;
    bool _isDevUser = false;
};
