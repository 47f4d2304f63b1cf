#pragma once
#include "engine/base/error.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class HttpClient;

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
    virtual Task<Answer<AccountInfo>> GetAccountInfo() = 0;
    virtual Task<Answer<>> Link(LinkRequest request) = 0;
    virtual Task<Answer<>> Unlink(LoginKinds kind, std::string deviceId = "") = 0;  // without an id, all of the kind
    virtual Task<Answer<>> AddOrUpdateContactEmail(std::string emailAddress) = 0;
    virtual Task<Answer<>> UpdateUserTitleDisplayName(std::string displayName) = 0;

    virtual Task<Answer<int64_t>> GetTime() = 0;
    virtual Task<Answer<TextMap>> GetTitleData(std::vector<std::string> keys = {}) = 0;  // all without keys
    virtual Task<Answer<std::vector<CatalogItem>>> GetCatalogItems(std::string catalogVersion = "") = 0;

    virtual Task<Answer<UserInventory>> GetUserInventory() = 0;
    virtual Task<Answer<>> ConsumeItem(std::string itemInstanceId, int consumeCount) = 0;

    // The three ways to keep JSON texts by name. A change takes all of them or none; no keys ask for all.
    virtual Task<Answer<>> UpdateUserData(TextMap data) = 0;
    virtual Task<Answer<TextMap>> GetUserData(std::vector<std::string> keys) = 0;
    virtual Task<Answer<>> SetObjects(TextMap objects) = 0;
    virtual Task<Answer<TextMap>> GetObjects() = 0;
    // Files come and go by HTTP, at the addresses that these give by name. An upload counts once it is finalized.
    virtual Task<Answer<TextMap>> InitiateFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<>> AbortFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<>> FinalizeFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<TextMap>> GetFiles() = 0;
    virtual HttpClient& FileTransfer() = 0;

    virtual Task<Answer<ExecuteFunctionResult>> ExecuteFunction(std::string functionName, Json parameter) = 0;
    virtual Task<Answer<>> WriteTelemetryEvent(TelemetryEvent event) = 0;
    virtual Task<Answer<>> WriteEvent(TelemetryEvent event) = 0;  // one that the backend's own rules may act on
    virtual Task<Answer<>> ReportDeviceInfo(Json info) = 0;

protected:
    ~IBackendClient() = default;
};
