#include "outside/database/BackendStore.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>

#include "engine/base/log.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"
#include "engine/storage/files.h"
#include "outside/DeviceClock.h"
#include "outside/database/Database.h"

// player_values.kind is "data", "object", "statistic", "currency", "account", "order", "receipt" or "item".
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
    "CREATE TABLE IF NOT EXISTS tokens (digest TEXT PRIMARY KEY, kind INTEGER, account TEXT)",
    "CREATE TABLE IF NOT EXISTS files (address TEXT PRIMARY KEY, player TEXT, name TEXT, state TEXT, content TEXT)",
};
static constexpr const char* keptTelemetryEvents = "1000";
static constexpr const char* keptTokens = "20";  // maximum number per account

static std::string text(int64_t number) { return std::to_string(number); }
static int64_t number(const std::string& text) { return std::strtoll(text.c_str(), nullptr, 10); }

static std::string isoTime(int64_t ticks) {
    const time_t seconds = ticks / DeviceClock::TicksPerSecond - DeviceClock::SecondsBefore1970;
    tm parts{};
    char time[32];
    return {time, std::strftime(time, sizeof time, "%FT%TZ", gmtime_r(&seconds, &parts))};
}

// An error that converts to an Answer of any type.
struct Refusal {
    const char* message;
    BackendErrorCodes code = BackendErrorCodes::InvalidParams;
    template <class T>
    operator Answer<T>() const {
        return {.Error = BackendError{code, message}};
    }
};

// If the database is corrupt, renames its file and starts with an empty database.
BackendStore::BackendStore(const std::string& folder)
    : _file(folder + "/players.db"), _database(Database::OpenOrBeginAnew(_file)) {
    Transaction transaction(*_database);
    for (const char* table : tables) _database->Run(table);
    transaction.Commit();
}

BackendStore::~BackendStore() = default;

Answer<LoginResult> BackendStore::Login(const std::string& title, const LoginRequest& request,
                                        const std::optional<OperatorOrders>& orders, int64_t now) {
    Transaction transaction(*_database);
    LoginResult result;
    const std::string kind = text(int(request.Kind));
    const std::optional<std::string> identity = IdentityBehind(request.Kind, request.Identity);
    if (!identity) return Refusal{"the token is not known"};
    result.PlayFabId = PlayerWith(title, request.Kind, *identity);
    if (result.PlayFabId.empty()) {
        if (!request.CreateAccount)
            return Refusal{"nobody is known by this account", BackendErrorCodes::AccountNotFound};
        result.NewlyCreated = true;
        result.PlayFabId = NewRecordId();
        _database->Run("INSERT INTO players VALUES (?, ?, ?, '')", {result.PlayFabId, NewRecordId(), text(now)});
        _database->Run("INSERT INTO logins VALUES (?, ?, ?, ?)", {title, kind, *identity, result.PlayFabId});
    }
    const std::string& player = result.PlayFabId;
    // CarryOut forgets orders that are no longer listed, and would grant them again if they came back. So skip it if no
    // valid orders could be read.
    if (orders) CarryOut(*orders, player, now);

    const PlayerInfoOptions& wanted = request.InfoRequestParameters;
    PlayerInfo& info = result.InfoResultPayload;
    result.EntityId = _database->Run("SELECT entity FROM players WHERE id = ?", {player}).at(0).at(0);
    if (wanted.GetPlayerProfile) info.Profile = GetPlayerProfile(player).Result;
    if (wanted.GetUserData) info.UserData = GetUserData(player, wanted.UserDataKeys).Result;
    if (wanted.GetUserInventory) info.Inventory = GetUserInventory(player, now).Result;
    if (wanted.GetPlayerStatistics) info.PlayerStatistics = GetNumbers(player, "statistic");
    transaction.Commit();
    return {.Result = std::move(result)};
}

// Carries out all grants in the live-ops orders that are new or have changed since the player's previous login.
void BackendStore::CarryOut(const OperatorOrders& orders, const std::string& player, int64_t now) {
    const TextMap before = Get(player, "order");
    TextMap given;
    const auto isNew = [&](const std::string& order, const std::string& value) {
        given[order] = value;
        const auto found = before.find(order);
        return found == before.end() || found->second != value;
    };
    const auto give = [&](const char* kind, const std::string& name, const std::string& value) {
        if (isNew(format("{} {}", kind, name), value)) Set(player, kind, name, value);
    };
    for (const auto& [name, value] : orders.PlayerData) give("data", name, value.write());
    for (const auto& [name, value] : orders.Statistics) give("statistic", name, text(value));
    for (const auto& [name, value] : orders.VirtualCurrency) give("currency", name, text(value));
    std::map<std::string, int> equalItems;
    for (const ItemInstance& item : orders.Inventory) {
        const std::string all = toJson(item).write();
        if (isNew(format("item {} {}", ++equalItems[all], all), "")) AddItem(player, item, now);
    }
    if (given == before) return;
    _database->Run("DELETE FROM player_values WHERE player = ? AND kind = 'order'", {player});
    for (const auto& [order, value] : given) Set(player, "order", order, value);
}

void BackendStore::AddItem(const std::string& player, const ItemInstance& item, int64_t now) {
    const std::string instance = NewRecordId();
    _database->Run("INSERT INTO items VALUES (?, ?, ?, ?, ?, ?)",
                   {instance, player, item.ItemId, item.ItemClass, text(item.RemainingUses.value_or(1)), text(now)});
    Set(player, "item", instance, toJson(item).write());
}

bool BackendStore::Knows(const std::string& player) {
    return !_database->Run("SELECT id FROM players WHERE id = ?", {player}).empty();
}

std::string BackendStore::PlayerWith(const std::string& title, LoginKinds kind, const std::string& identity) {
    const auto known = _database->Run("SELECT player FROM logins WHERE title = ? AND kind = ? AND identity = ?",
                                      {title, text(int(kind)), identity});
    return known.empty() ? "" : known[0][0];
}

std::string BackendStore::IssueToken(LoginKinds kind, const std::string& account) {
    const std::string token = NewRecordId() + NewRecordId();
    Transaction transaction(*_database);
    _database->Run("INSERT INTO tokens VALUES (?, ?, ?)", {toHex(sha256(token)), text(int(kind)), account});
    _database->Run(
        "DELETE FROM tokens WHERE rowid IN "
        "(SELECT rowid FROM tokens WHERE kind = ? AND account = ? ORDER BY rowid DESC LIMIT -1 OFFSET ?)",
        {text(int(kind)), account, keptTokens});
    transaction.Commit();
    return token;
}

std::optional<std::string> BackendStore::IdentityBehind(LoginKinds kind, const std::string& identityOrToken) {
    if (!IsSocial(kind)) return identityOrToken;
    const auto found = _database->Run("SELECT account FROM tokens WHERE digest = ? AND kind = ?",
                                      {toHex(sha256(identityOrToken)), text(int(kind))});
    if (found.empty()) return std::nullopt;
    return found[0][0];
}

Answer<PlayerProfile> BackendStore::GetPlayerProfile(const std::string& player) {
    if (!Knows(player)) return Refusal{"there is no such player", BackendErrorCodes::AccountNotFound};
    return {.Result = {player, Get(player, "account")["DisplayName"]}};
}

Answer<AccountInfo> BackendStore::GetAccountInfo(const std::string& player) {
    TextMap values = Get(player, "account");
    AccountInfo info{.DisplayName = values["DisplayName"], .ContactEmail = values["ContactEmail"]};
    for (auto& row : _database->Run("SELECT kind, identity FROM logins WHERE player = ?", {player}))
        info.Links.emplace(LoginKinds(number(row[0])), row[1]);
    return {.Result = std::move(info)};
}

Answer<> BackendStore::SetAccountValue(const std::string& player, const std::string& name, const std::string& value) {
    return SetAll(player, "account", {{name, value}});
}

Answer<> BackendStore::Link(const std::string& title, const std::string& player, const LinkRequest& request) {
    Transaction transaction(*_database);
    const std::optional<std::string> identity = IdentityBehind(request.Kind, request.Identity);
    if (!identity) return Refusal{"the token is not known"};
    const std::string owner = PlayerWith(title, request.Kind, *identity), kind = text(int(request.Kind));
    if (owner == player) return {};
    if (IsSocial(request.Kind)) {
        const bool hadOne =
            !_database->Run("DELETE FROM logins WHERE player = ? AND kind = ? RETURNING kind", {player, kind}).empty();
        if (hadOne && !request.ForceLink)
            return Refusal{"the player has another account of this kind", BackendErrorCodes::AccountAlreadyLinked};
    }
    if (!owner.empty() && !request.ForceLink)
        return Refusal{"it belongs to another player", BackendErrorCodes::LinkedAccountAlreadyClaimed};
    _database->Run("INSERT OR REPLACE INTO logins VALUES (?, ?, ?, ?)", {title, kind, *identity, player});
    transaction.Commit();
    return {};
}

Answer<> BackendStore::Unlink(const std::string& player, LoginKinds kind, const std::string& deviceId) {
    const auto removed =
        _database->Run("DELETE FROM logins WHERE player = ? AND kind = ? AND ? IN ('', identity) RETURNING player",
                       {player, text(int(kind)), deviceId});
    if (removed.empty()) return Refusal{"the player has no account of this kind"};
    return {};
}

Answer<UserInventory> BackendStore::GetUserInventory(const std::string& player, int64_t now) {
    UserInventory inventory;
    const TextMap ordered = Get(player, "item");
    for (auto& row : _database->Run("SELECT item, class, instance, uses, bought FROM items WHERE player = ? "
                                    "ORDER BY rowid",
                                    {player})) {
        ItemInstance item{.ItemId = row[0], .ItemClass = row[1]};
        if (const auto rest = ordered.find(row[2]); rest != ordered.end()) fromJson(item, rest->second, {"an item"});
        item.ItemInstanceId = row[2];
        item.RemainingUses = int(number(row[3]));
        if (item.PurchaseDate.empty()) item.PurchaseDate = isoTime(number(row[4]));
        if (item.Expiration.empty() || item.Expiration > isoTime(now)) inventory.Inventory.push_back(std::move(item));
    }
    inventory.VirtualCurrency = GetNumbers(player, "currency");
    return {.Result = std::move(inventory)};
}

Answer<> BackendStore::GrantItem(const std::string& player, const std::string& receipt, const ItemInstance& item,
                                 int64_t now) {
    if (!Knows(player)) return Refusal{"there is no such player", BackendErrorCodes::AccountNotFound};
    if (Get(player, "receipt").contains(receipt)) return {};
    Transaction transaction(*_database);
    Set(player, "receipt", receipt, "");
    AddItem(player, item, now);
    transaction.Commit();
    return {};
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
    if (left.empty()) return Refusal{"the player has no such item"};
    if (left[0][0] == "0") {
        _database->Run("DELETE FROM items WHERE instance = ?", {instance});
        _database->Run("DELETE FROM player_values WHERE player = ? AND kind = 'item' AND name = ?", {player, instance});
    }
    transaction.Commit();
    return {};
}

Answer<TextMap> BackendStore::GetUserData(const std::string& player, const Names& keys) {
    TextMap data = Get(player, "data");
    std::erase_if(data, [&](const auto& each) { return !keys.empty() && !std::ranges::count(keys, each.first); });
    return {.Result = std::move(data)};
}

// A file's state goes from 'begun' to 'uploaded' to 'final'. The previous version is kept until the new one is final.
Answer<TextMap> BackendStore::InitiateFileUploads(const std::string& player, const Names& names) {
    Transaction transaction(*_database);
    TextMap addresses;
    for (const std::string& name : names) {
        if (!_database->Run("SELECT 1 FROM files WHERE player = ? AND name = ? AND state <> 'final'", {player, name})
                 .empty()) {
            return Refusal{"an upload of this file is under way"};
        }
        addresses[name] = "https://files.tollmark.example/" + NewRecordId();
        _database->Run("INSERT INTO files VALUES (?, ?, ?, 'begun', '')", {addresses[name], player, name});
    }
    transaction.Commit();
    return {.Result = std::move(addresses)};
}

Answer<> BackendStore::AbortFileUploads(const std::string& player, const Names& names) {
    Transaction transaction(*_database);
    for (const std::string& name : names)
        _database->Run("DELETE FROM files WHERE player = ? AND name = ? AND state <> 'final'", {player, name});
    transaction.Commit();
    return {};
}

Answer<> BackendStore::FinalizeFileUploads(const std::string& player, const Names& names) {
    Transaction transaction(*_database);
    for (const std::string& name : names) {
        _database->Run("DELETE FROM files WHERE player = ? AND name = ? AND state = 'final'", {player, name});
        const auto finalized = _database->Run(
            "UPDATE files SET state = 'final' WHERE player = ? AND name = ? AND state = 'uploaded' RETURNING name",
            {player, name});
        if (finalized.empty()) return Refusal{"a file has not been uploaded"};
    }
    transaction.Commit();
    return {};
}

Answer<TextMap> BackendStore::GetFiles(const std::string& player) {
    TextMap addresses;
    for (auto& row : _database->Run("SELECT name, address FROM files WHERE player = ? AND state = 'final'", {player}))
        addresses[row[0]] = row[1];
    return {.Result = std::move(addresses)};
}

Answer<std::string> BackendStore::PutFile(const std::string& address, const std::string& content) {
    const auto stored = _database->Run(
        "UPDATE files SET content = ?, state = 'uploaded' WHERE address = ? AND state <> 'final' RETURNING name",
        {content, address});
    if (stored.empty()) return Refusal{"no upload is expected at this address"};
    return {};
}

Answer<std::string> BackendStore::GetFile(const std::string& address) {
    const auto found = _database->Run("SELECT content FROM files WHERE address = ? AND state = 'final'", {address});
    if (found.empty()) return Refusal{"there is no file at this address"};
    return {.Result = found[0][0]};
}

Answer<ExecuteFunctionResult> BackendStore::ExecuteFunction(const std::string& player, const std::string& name) {
    Transaction transaction(*_database);
    if (name == "ClearSaveData") {  // deletes the save with its parts, its backup and the other copies
        _database->Run(
            "DELETE FROM player_values WHERE player = ? AND kind = 'data' "
            "AND (name GLOB '*SaveData' OR name GLOB '*SavePart_*')",
            {player});
    } else if (name == "DeleteAccount") {
        for (const char* table : {"logins", "player_values", "items", "files", "telemetry"})
            _database->Run(format("DELETE FROM {} WHERE player = ?", table).c_str(), {player});
        _database->Run("DELETE FROM players WHERE id = ?", {player});
    } else {
        return {.Result = {.Error = ExecuteFunctionResult::Failure{"There is no function " + name, "ExecuteFunction"}}};
    }
    transaction.Commit();
    // Also delete corrupt databases that were renamed, because they contain saves too.
    for (const std::string& file : {_file, _file + "-wal"}) {
        if (const Result<> removed = removeCopies(file); !removed) logError("{}", removed.error);
    }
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

std::vector<TelemetryEvent> BackendStore::GetTelemetryEvents(const std::string& player) {
    std::vector<TelemetryEvent> events;
    for (auto& row : _database->Run("SELECT name, payload FROM telemetry WHERE player = ? ORDER BY number", {player})) {
        const size_t dot = row[0].rfind('.');
        events.push_back({row[0].substr(0, dot), row[0].substr(dot + 1), {}});
        fromJson(events.back().Payload, row[1], {"an event"});
    }
    return events;
}

Answer<> BackendStore::SetAll(const std::string& player, const char* kind, const TextMap& values) {
    Transaction transaction(*_database);
    for (const auto& [name, value] : values) Set(player, kind, name, value);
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
