#include "outside/BackendStore.h"

#include <algorithm>
#include <cstdlib>
#include <random>

#include "engine/base/log.h"
#include "engine/storage/files.h"
#include "outside/Database.h"

// Values of a player have a kind: data, statistic or currency.
static constexpr const char* tables[] = {
    "CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, entity TEXT, created INTEGER, orders TEXT)",
    "CREATE TABLE IF NOT EXISTS logins (title TEXT, kind INTEGER, identity TEXT, player TEXT, "
    "PRIMARY KEY (title, kind, identity))",
    "CREATE TABLE IF NOT EXISTS player_values (player TEXT, kind TEXT, name TEXT, value TEXT, "
    "PRIMARY KEY (player, kind, name))",
    "CREATE TABLE IF NOT EXISTS items (instance TEXT PRIMARY KEY, player TEXT, item TEXT, class TEXT, uses INTEGER, "
    "bought INTEGER)",
    "CREATE TABLE IF NOT EXISTS telemetry (number INTEGER PRIMARY KEY, player TEXT, time INTEGER, name TEXT, "
    "payload TEXT)",
};
static constexpr const char* keptTelemetryEvents = "1000";

static std::string newId() {
    std::random_device device;
    return format("{:08X}{:08X}", device(), device());
}

static std::string text(int64_t number) { return std::to_string(number); }
static int64_t number(const std::string& text) { return std::strtoll(text.c_str(), nullptr, 10); }

// A damaged file is kept for whoever wants to look at it. The player begins a new account, with the local save.
static std::unique_ptr<Database> openDatabase(const std::string& path) {
    try {
        return std::make_unique<Database>(path);
    } catch (const DamagedDatabase& error) {
        logError("{}; a new one begins", error.what());
    }
    for (const std::string& file : {path + "-wal", path}) {
        if (!fileExists(file)) continue;
        if (const Result<std::string> aside = setAside(file); !aside) throw Error(aside.error);
    }
    return std::make_unique<Database>(path);
}

BackendStore::BackendStore(const std::string& folder) : _database(openDatabase(folder + "/players.db")) {
    Transaction transaction(*_database);
    for (const char* table : tables) _database->Run(table);
    transaction.Commit();
}

BackendStore::~BackendStore() = default;

Answer<LoginResult> BackendStore::Login(const std::string& title, const LoginRequest& request,
                                        const OperatorOrders& orders, int64_t now) {
    Transaction transaction(*_database);
    LoginResult result;
    const std::string kind = text(int(request.Kind));
    const auto known = _database->Run("SELECT player FROM logins WHERE title = ? AND kind = ? AND identity = ?",
                                      {title, kind, request.Identity});
    if (!known.empty()) {
        result.PlayFabId = known[0][0];
    } else if (request.CreateAccount) {
        result.NewlyCreated = true;
        result.PlayFabId = newId();
        _database->Run("INSERT INTO players VALUES (?, ?, ?, '')", {result.PlayFabId, newId(), text(now)});
        _database->Run("INSERT INTO logins VALUES (?, ?, ?, ?)", {title, kind, request.Identity, result.PlayFabId});
    } else {
        return {.Error = BackendError{BackendErrorCodes::AccountNotFound, "nobody is known by this account"}};
    }
    const std::string& player = result.PlayFabId;
    CarryOut(orders, player, now);

    const PlayerInfoRequest& wanted = request.InfoRequestParameters;
    PlayerInfo& info = result.InfoResultPayload;
    result.EntityId = _database->Run("SELECT entity FROM players WHERE id = ?", {player}).at(0).at(0);
    if (wanted.GetPlayerProfile) info.Profile = PlayerProfile{.PlayerId = player};
    if (wanted.GetUserData) {
        info.UserData = Get(player, "data");
        std::erase_if(info.UserData, [&](const auto& each) {
            const auto& keys = wanted.UserDataKeys;
            return !keys.empty() && std::find(keys.begin(), keys.end(), each.first) == keys.end();
        });
    }
    if (wanted.GetUserInventory) info.Inventory = GetUserInventory(player).Result;
    if (wanted.GetPlayerStatistics) info.PlayerStatistics = GetNumbers(player, "statistic");
    transaction.Commit();
    return {.Result = std::move(result)};
}

void BackendStore::CarryOut(const OperatorOrders& orders, const std::string& player, int64_t now) {
    OperatorOrders given = orders;
    given.TitleData.clear();
    const std::string all = toJson(given).write();
    if (_database->Run("UPDATE players SET orders = ? WHERE id = ? AND orders <> ? RETURNING id", {all, player, all})
            .empty()) {
        return;
    }
    for (const auto& [name, value] : orders.PlayerData) Set(player, "data", name, value.Text);
    for (const auto& [name, value] : orders.Statistics) Set(player, "statistic", name, text(value));
    for (const auto& [name, value] : orders.VirtualCurrency) Set(player, "currency", name, text(value));
    for (const ItemInstance& item : orders.Inventory) {
        _database->Run("INSERT INTO items VALUES (?, ?, ?, ?, ?, ?)",
                       {newId(), player, item.ItemId, item.ItemClass, text(item.RemainingUses), text(now)});
    }
}

Answer<PlayerProfile> BackendStore::GetPlayerProfile(const std::string& player) {
    if (_database->Run("SELECT id FROM players WHERE id = ?", {player}).empty()) {
        return {.Error = BackendError{BackendErrorCodes::AccountNotFound, "there is no such player"}};
    }
    return {.Result = {.PlayerId = player}};
}

Answer<> BackendStore::Unlink(const std::string& player, LoginKinds kind) {
    if (_database->Run("DELETE FROM logins WHERE player = ? AND kind = ? RETURNING player", {player, text(int(kind))})
            .empty()) {
        return {.Error = BackendError{BackendErrorCodes::InvalidParams, "the player has no account of this kind"}};
    }
    return {};
}

Answer<UserInventory> BackendStore::GetUserInventory(const std::string& player) {
    UserInventory inventory;
    for (auto& row : _database->Run("SELECT item, class, instance, uses, bought FROM items WHERE player = ? "
                                    "ORDER BY rowid",
                                    {player})) {
        inventory.Inventory.push_back({row[0], row[1], row[2], int(number(row[3])), number(row[4])});
    }
    inventory.VirtualCurrency = GetNumbers(player, "currency");
    return {.Result = std::move(inventory)};
}

Answer<> BackendStore::ConsumeItem(const std::string& player, const std::string& instance, int count) {
    Transaction transaction(*_database);
    std::vector<Database::Row> left;
    if (count > 0) {
        left = _database->Run(
            "UPDATE items SET uses = uses - ?1 WHERE player = ?2 AND instance = ?3 "
            "AND uses >= CAST(?1 AS INTEGER) RETURNING uses",
            {text(count), player, instance});
    }
    if (left.empty()) return {.Error = BackendError{BackendErrorCodes::InvalidParams, "the player has no such item"}};
    if (left[0][0] == "0") _database->Run("DELETE FROM items WHERE instance = ?", {instance});
    transaction.Commit();
    return {};
}

Answer<> BackendStore::UpdateUserData(const std::string& player, const TextMap& data) {
    Transaction transaction(*_database);
    for (const auto& [name, value] : data) Set(player, "data", name, value);
    transaction.Commit();
    return {};
}

Answer<> BackendStore::WriteTelemetryEvent(const std::string& player, const TelemetryEvent& event, int64_t now) {
    Transaction transaction(*_database);
    _database->Run("INSERT INTO telemetry (player, time, name, payload) VALUES (?, ?, ?, ?)",
                   {player, text(now), event.EventNamespace + "." + event.Name, event.Payload.write()});
    _database->Run("DELETE FROM telemetry WHERE number <= (SELECT max(number) FROM telemetry) - ?",
                   {keptTelemetryEvents});
    transaction.Commit();
    return {};
}

void BackendStore::Set(const std::string& player, const char* kind, const std::string& name, const std::string& value) {
    _database->Run("INSERT OR REPLACE INTO player_values VALUES (?, ?, ?, ?)", {player, kind, name, value});
}

TextMap BackendStore::Get(const std::string& player, const char* kind) {
    TextMap values;
    for (auto& row :
         _database->Run("SELECT name, value FROM player_values WHERE player = ? AND kind = ?", {player, kind})) {
        values[row[0]] = std::move(row[1]);
    }
    return values;
}

std::map<std::string, int> BackendStore::GetNumbers(const std::string& player, const char* kind) {
    std::map<std::string, int> numbers;
    for (const auto& [name, value] : Get(player, kind)) numbers[name] = int(number(value));
    return numbers;
}
