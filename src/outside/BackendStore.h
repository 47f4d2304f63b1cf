#pragma once
#include <memory>

#include "outside/BackendContent.h"

class Database;

// What the local backend keeps: players, how they log in, and what each of them has. Every change is on the disk when
// its operation returns, and is made as a whole. Whatever the disk refuses throws an Error.
class BackendStore {
public:
    explicit BackendStore(const std::string& folder);
    ~BackendStore();

    // Title data is not the store's. Orders that the player has already had are not carried out again.
    Answer<LoginResult> Login(const std::string& title, const LoginRequest& request, const OperatorOrders& orders,
                              int64_t now);
    Answer<PlayerProfile> GetPlayerProfile(const std::string& player);
    Answer<> Unlink(const std::string& player, LoginKinds kind);
    Answer<UserInventory> GetUserInventory(const std::string& player);
    Answer<> ConsumeItem(const std::string& player, const std::string& instance, int count);
    Answer<> UpdateUserData(const std::string& player, const TextMap& data);
    Answer<> WriteTelemetryEvent(const std::string& player, const TelemetryEvent& event, int64_t now);

private:
    void CarryOut(const OperatorOrders& orders, const std::string& player, int64_t now);
    void Set(const std::string& player, const char* kind, const std::string& name, const std::string& value);
    TextMap Get(const std::string& player, const char* kind);
    std::map<std::string, int> GetNumbers(const std::string& player, const char* kind);

    std::unique_ptr<Database> _database;
};
