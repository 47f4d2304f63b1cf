#include "backend/client/User.h"

#include <algorithm>
#include <utility>

#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "backend/inventory/CatalogFilterService.h"
#include "engine/base/error.h"

User::User(PlayFabUser userData, PlayFabServerAdapter& server, const CatalogFilterService& catalog)
    : UserData(std::move(userData)), _server(server), _catalog(catalog) {
    on([this](const CloudscriptErrorEvent&) { run(FetchInventory(true)); });
    auto& updaters = *CustomUpdaterCallbacks;
    updaters["Inventory"] = callback([this](const Json& json) { UpdateInventory(PlayFabInventory::Parse(json)); });
    updaters["CurrencyInventory"] =
        callback([this](const Json& json) { UpdateCurrencyInventory(PlayFabInventory::Parse(json)); });
    updaters["InventoryChanges"] = callback(&User::UpdateInventoryChanges);
    updaters["StatisticUpdates"] = callback(&User::UpdateStatisticChanges);
}

void User::SetDeveloperUser(bool isDeveloper) {
    _isDevUser = isDeveloper;
    Log(*this, "IsDevUser set to {}.", isDeveloper ? "True" : "False");
}

int User::GetCurrencyAmount(const std::string& currencyCode) const {
    return Inventory ? Inventory->GetCurrencyAmount(currencyCode) : 0;
}

Task<> User::FetchInventory(bool freshFetch) {
    Log(*this, "Fetching inventory. freshFetch: {}", freshFetch ? "True" : "False");
    UpdateInventory(co_await _server.Inventory.GetInventoryAsync(freshFetch));
    Log(*this, "Finished fetching inventory.");
}

Task<> User::FetchFastUserDataAsync() {
    Log(*this, "Fetching fast user data async.");
    FastUserData = co_await _server.UserData.LoadAllAsync(UserDataStorageType::ObjectData);
    Log(*this, "Finished fetching fast user data async.");
}

bool User::FetchPlayerTitleData() {
    Log(*this, "Fetching player title data.");
    const PlayerInfo* info = _server.Authentication.LoginResultInfo();
    if (info)
        DownloadedUserData = info->UserData;
    else
        LogError(*this, "Cannot FetchPlayerTitleData when LoginResultInfo is null.");
    return info;
}

bool User::FetchStatistics() {
    Log(*this, "Fetching statistics.");
    const PlayerInfo* info = _server.Authentication.LoginResultInfo();
    if (!info) {
        LogError(*this, "Cannot FetchStatistics when LoginResultInfo is null.");
        return false;
    }
    Statistics = info->PlayerStatistics;
    const auto isDev = Statistics->find("isDev");
    SetDeveloperUser(isDev != Statistics->end() && isDev->second > 0);
    return true;
}

void User::UpdateStatisticChanges(const Json& changesByName) {
    Log(*this, "Updating statistic changes.");
    if (!changesByName.isObject()) return LogError(*this, "The given statistics change object should be a JObject.");
    if (!Statistics) return LogError(*this, "_loadedStatistics cannot be null.");
    for (const auto& [name, change] : changesByName.members()) {
        int& value = (*Statistics)[name];
        value = change.isNull() ? 0 : Truncate<int>(value + change.asReal());
    }
}

Task<std::vector<ItemInventoryQuantity>> User::RevokeItemsAsync(std::vector<ItemInventoryQuantity> items) {
    std::string names;
    for (const ItemInventoryQuantity& each : items) names.append(names.empty() ? "" : ", ").append(each.Item.ItemId);
    Log(*this, "Revoking {} async.", names);
    std::vector<ItemInventoryQuantity> notConsumed = co_await _server.Inventory.RevokeItemsAsync(std::move(items));
    if (Inventory) UpdateInventory(*Inventory);
    co_return notConsumed;
}

void User::UpdateInventory(PlayFabInventory inventory) {
    Log(*this, "Updating inventory.");
    if (const std::optional<PlayFabInventory> before = std::exchange(Inventory, std::move(inventory))) {
        for (const auto& [code, amount] : before->VirtualCurrency) {
            const int now = GetCurrencyAmount(code);
            if (now > amount) publish(CurrencyReceivedEvent{code, now - amount});
            if (now < amount) publish(CurrencySpentEvent{code, amount - now});
        }
    }
    publish(UserDataUpdatedEvent());
}

void User::UpdateCurrencyInventory(const PlayFabInventory& inventory) {
    ApplyChangesToInventory({.Currencies = inventory.VirtualCurrency});
}

void User::ApplyChangesToInventory(const InventoryChanges& changes) {
    if (!Inventory) throw Error("Current inventory is null");
    UpdateInventory(Inventory->WithChanges(changes, _catalog));
}

void User::UpdateInventoryChanges(const Json& report) {
    try {
        ApplyChangesToInventory(ReadInventoryChanges(report));
    } catch (const Error&) {
        run(FetchInventory(true));
        throw;
    }
}

InventoryChanges User::ReadInventoryChanges(const Json& report) const {
    InventoryChanges changes;
    for (const Json& change : report["virtualCurrencyChanges"].items()) {
        if (change.isObject())
            changes.Currencies[change["VirtualCurrency"].asText()] = int(change["Balance"].asInteger());
    }
    for (const Json& change : report["itemChanges"].items()) {
        if (change.isNull()) continue;
        ItemInstance item;
        if (!fromJson(item, change, {"a change of the inventory", false})) throw Error("An item cannot be read");
        if (!change["Result"].asBool(true))
            throw Error("Cloudscript failed to grant item with ID \"{}\", it may be missing from the catalog!",
                        item.ItemId);
        AddItemChange(changes, std::move(item));
    }
    for (const Json& instance : report["removedItems"].items()) {
        if (!instance.asText().empty()) changes.RemovedItems.insert(instance.asText());
    }
    return changes;
}

// Adds an item to `changes`. Subtracts its price from the balances, and adds the currencies that it contains.
void User::AddItemChange(InventoryChanges& changes, ItemInstance item) const {
    std::string itemId = item.ItemId;
    if (itemId.empty()) {  // the change contains only the instance id, so look up the item
        const PlayFabInventoryItem* held = Inventory ? Inventory->FindInstance(item.ItemInstanceId) : nullptr;
        const auto given = std::ranges::find(changes.Items, item.ItemInstanceId, &ItemInstance::ItemInstanceId);
        itemId = held ? held->ItemId : given != changes.Items.end() ? given->ItemId : "";
    }
    const PlayFabCatalogItem* kind = _catalog.GetCatalogItem(itemId, {.Trim = true});
    if (!kind) throw Error("Cannot find catalog item for item: \"{}\"", item.ItemId);

    const auto add = [&](const std::string& code, double amount) {
        int& balance = changes.Currencies.try_emplace(code, GetCurrencyAmount(code)).first->second;
        balance = Truncate<int>(balance + amount);
    };
    if (item.UnitPrice != 0) add(item.UnitCurrency, -double(item.UnitPrice));
    for (const BundledItem& currency : kind->BundleCurrencies)
        add(currency.Id, double(currency.Quantity) * item.UsesIncrementedBy.value_or(1));
    changes.Items.push_back(std::move(item));
}
