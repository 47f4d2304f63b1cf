#pragma once
#include "engine/base/error.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

// The backend could not be reached, or broke off. It may have done what it was asked or not.
class ConnectionError : public Error {
public:
    using Error::Error;
};

// The service behind the game: it knows the players, keeps their data and says what the game's operators want.
// Answers come in a later frame. All but the login and the time are about the player who logged in last.
class IBackendClient {
public:
    virtual void Configure(BackendApiSettings settings) = 0;  // before anything else

    virtual Task<Answer<LoginResult>> Login(LoginRequest request) = 0;
    virtual void ForgetAllCredentials() = 0;
    virtual Task<Answer<PlayerProfile>> GetPlayerProfile(std::string playFabId) = 0;
    virtual Task<Answer<>> Unlink(LoginKinds kind) = 0;

    virtual Task<Answer<int64_t>> GetTime() = 0;
    virtual Task<Answer<TextMap>> GetTitleData() = 0;
    virtual Task<Answer<std::vector<CatalogItem>>> GetCatalogItems() = 0;

    virtual Task<Answer<UserInventory>> GetUserInventory() = 0;
    virtual Task<Answer<>> ConsumeItem(std::string itemInstanceId, int consumeCount) = 0;
    virtual Task<Answer<>> UpdateUserData(TextMap data) = 0;  // all keys or none
    virtual Task<Answer<>> WriteTelemetryEvent(TelemetryEvent event) = 0;

protected:
    ~IBackendClient() = default;
};
