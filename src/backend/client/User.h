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

    TextMap DownloadedUserData;  // the JSON text of each value that the login was to bring
    Json FastUserData;           // the objects, once they are fetched
    std::optional<std::map<std::string, int>> Statistics;
    std::optional<PlayFabInventory> Inventory;  // is replaced as a whole: keep no pointer into it across a wait
    int GetCurrencyAmount(const std::string& currencyCode) const;

    Task<> FetchInventory(bool freshFetch);  // else the one that came with the login
    Task<> FetchFastUserDataAsync();
    bool FetchPlayerTitleData();  // these two from the login; false when there is none
    bool FetchStatistics();
    // Consumes one use of each on the backend; the caller has lowered the counts here. Gives those that were not.
    Task<std::vector<ItemInventoryQuantity>> RevokeItemsAsync(std::vector<ItemInventoryQuantity> items);

    // What functions on the backend report, by the name of the member of their result.
    static inline PerGame<std::map<std::string, Callback<const Json&>>> CustomUpdaterCallbacks;
    void UpdateInventory(PlayFabInventory inventory);
    void UpdateCurrencyInventory(const PlayFabInventory& inventory);  // only its currencies
    void UpdateInventoryChanges(const Json& report);  // throws when it does not fit, and fetches the whole inventory
    void UpdateStatisticChanges(const Json& changesByName);

private:
    InventoryChanges ReadInventoryChanges(const Json& report) const;
    void AddItemChange(InventoryChanges& changes, ItemInstance item) const;
    void ApplyChangesToInventory(const InventoryChanges& changes);

    PlayFabServerAdapter& _server;
    const CatalogFilterService& _catalog;
    bool _isDevUser = false;
};
