#pragma once
#include <memory>

#include "outside/database/BackendContent.h"

class Database;

// The local backend's database of players, with their logins, inventories and data. Each change is atomic, and is on
// disk when its function returns. Throws an Error if the database fails.
class BackendStore {
public:
    explicit BackendStore(const std::string& folder);
    ~BackendStore();
    using Names = std::vector<std::string>;

    // Logs a player in, and carries out new live-ops orders, such as item grants. The result does not include title
    // data.
    Answer<LoginResult> Login(const std::string& title, const LoginRequest& request,
                              const std::optional<OperatorOrders>& orders, int64_t now);
    bool Knows(const std::string& player);
    std::string IssueToken(LoginKinds kind, const std::string& account);
    Answer<PlayerProfile> GetPlayerProfile(const std::string& player);
    Answer<AccountInfo> GetAccountInfo(const std::string& player);
    Answer<> SetAccountValue(const std::string& player, const std::string& name, const std::string& value);
    Answer<> Link(const std::string& title, const std::string& player, const LinkRequest& request);
    Answer<> Unlink(const std::string& player, LoginKinds kind, const std::string& deviceId);

    Answer<UserInventory> GetUserInventory(const std::string& player, int64_t now);
    // Grants the item to the player, at most once per receipt.
    Answer<> GrantItem(const std::string& player, const std::string& receipt, const ItemInstance& item, int64_t now);
    Answer<> ConsumeItem(const std::string& player, const std::string& instance, int count);
    Answer<> UpdateUserData(const std::string& player, const TextMap& data) { return SetAll(player, "data", data); }
    Answer<TextMap> GetUserData(const std::string& player, const Names& keys);
    Answer<> SetObjects(const std::string& player, const TextMap& objects) { return SetAll(player, "object", objects); }
    Answer<TextMap> GetObjects(const std::string& player) { return {.Result = Get(player, "object")}; }

    // The database stores each file under a generated URL, so file names are never used as paths.

    Answer<TextMap> InitiateFileUploads(const std::string& player, const Names& names);
    Answer<> AbortFileUploads(const std::string& player, const Names& names);
    Answer<> FinalizeFileUploads(const std::string& player, const Names& names);
    Answer<TextMap> GetFiles(const std::string& player);
    Answer<std::string> PutFile(const std::string& address, const std::string& content);
    Answer<std::string> GetFile(const std::string& address);

    Answer<ExecuteFunctionResult> ExecuteFunction(const std::string& player, const std::string& name);
    Answer<> WriteTelemetryEvent(const std::string& player, const TelemetryEvent& event, int64_t now);
    std::vector<TelemetryEvent> GetTelemetryEvents(const std::string& player);  // oldest first

private:
    std::optional<std::string> IdentityBehind(LoginKinds kind, const std::string& identityOrToken);
    std::string PlayerWith(const std::string& title, LoginKinds kind, const std::string& identity);
    void CarryOut(const OperatorOrders& orders, const std::string& player, int64_t now);
    void AddItem(const std::string& player, const ItemInstance& item, int64_t now);
    void Set(const std::string& player, const char* kind, const std::string& name, const std::string& value);
    Answer<> SetAll(const std::string& player, const char* kind, const TextMap& values);
    TextMap Get(const std::string& player, const char* kind);
    std::map<std::string, int> GetNumbers(const std::string& player, const char* kind);

    std::string _file;
    std::unique_ptr<Database> _database;
};
