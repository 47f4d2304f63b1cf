#pragma once
#include "engine/base/error.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class HttpClient;

// Thrown when the backend could not be reached or the connection broke off. The backend may have carried out the
// request or not.
class ConnectionError : public Error {
public:
    using Error::Error;
};

// The service behind the game: it knows the players, keeps their data and says what the game's operators want. Answers
// come in a later frame. Calls for a player's data, such as GetUserData, mean the player who logged in last.
class IBackendClient {
public:
    virtual void Configure(BackendApiSettings settings) = 0;  // call this before anything else

    virtual Task<Answer<LoginResult>> Login(LoginRequest request) = 0;
    virtual void ForgetAllCredentials() = 0;
    virtual Task<Answer<PlayerProfile>> GetPlayerProfile(std::string playFabId) = 0;
    virtual Task<Answer<AccountInfo>> GetAccountInfo() = 0;
    virtual Task<Answer<>> Link(LinkRequest request) = 0;
    // Removes the link to `deviceId` or, without an id, all links of this kind.
    virtual Task<Answer<>> Unlink(LoginKinds kind, std::string deviceId = "") = 0;
    virtual Task<Answer<>> AddOrUpdateContactEmail(std::string emailAddress) = 0;
    virtual Task<Answer<>> UpdateUserTitleDisplayName(std::string displayName) = 0;

    virtual Task<Answer<int64_t>> GetTime() = 0;
    virtual Task<Answer<TextMap>> GetTitleData(std::vector<std::string> keys = {}) = 0;  // without keys, returns all
    virtual Task<Answer<std::vector<CatalogItem>>> GetCatalogItems(std::string catalogVersion = "") = 0;

    virtual Task<Answer<UserInventory>> GetUserInventory() = 0;
    virtual Task<Answer<>> ConsumeItem(std::string itemInstanceId, int consumeCount) = 0;

    // The backend keeps a player's JSON texts by name, in three ways: as user data, as objects and as files. A change
    // is made as a whole or not at all. Without keys, GetUserData returns all user data.
    virtual Task<Answer<>> UpdateUserData(TextMap data) = 0;
    virtual Task<Answer<TextMap>> GetUserData(std::vector<std::string> keys) = 0;
    virtual Task<Answer<>> SetObjects(TextMap objects) = 0;
    virtual Task<Answer<TextMap>> GetObjects() = 0;
    // Files are transferred by HTTP, at the addresses that InitiateFileUploads and GetFiles return by name. An upload
    // counts once it is finalized.
    virtual Task<Answer<TextMap>> InitiateFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<>> AbortFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<>> FinalizeFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<TextMap>> GetFiles() = 0;
    virtual HttpClient& FileTransfer() = 0;

    virtual Task<Answer<ExecuteFunctionResult>> ExecuteFunction(std::string functionName, Json parameter) = 0;
    virtual Task<Answer<>> WriteTelemetryEvent(TelemetryEvent event) = 0;
    virtual Task<Answer<>> WriteEvent(TelemetryEvent event) = 0;  // for events on which the backend's rules may act
    virtual Task<Answer<>> ReportDeviceInfo(Json info) = 0;

protected:
    ~IBackendClient() = default;
};
