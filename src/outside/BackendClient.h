#pragma once
#include "engine/base/error.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class HttpClient;

// Thrown when the backend cannot be reached or the connection is lost. The backend may or may not have processed the
// request.
class ConnectionError : public Error {
public:
    using Error::Error;
};

// The client for the backend, which stores player accounts and data, and serves the operators' settings. Responses
// arrive in a later frame. Calls for a player's data, such as GetUserData, apply to the current player. Login sets the
// current player, unless KeepCurrentPlayer is set.
class IBackendClient {
public:
    virtual void Configure(BackendApiSettings settings) = 0;  // call this before anything else

    virtual Task<Answer<LoginResult>> Login(LoginRequest request) = 0;
    virtual void ForgetAllCredentials() = 0;
    virtual Task<Answer<PlayerProfile>> GetPlayerProfile(std::string playFabId) = 0;
    virtual Task<Answer<AccountInfo>> GetAccountInfo() = 0;
    virtual Task<Answer<>> Link(LinkRequest request) = 0;
    // Unlinks `deviceId` from the player. If `deviceId` is empty, removes all links of this kind.
    virtual Task<Answer<>> Unlink(LoginKinds kind, std::string deviceId = "") = 0;
    virtual Task<Answer<>> AddOrUpdateContactEmail(std::string emailAddress) = 0;
    virtual Task<Answer<>> UpdateUserTitleDisplayName(std::string displayName) = 0;

    virtual Task<Answer<int64_t>> GetTime() = 0;
    // Returns everything if `keys` is empty.
    virtual Task<Answer<TextMap>> GetTitleData(std::vector<std::string> keys = {}) = 0;
    virtual Task<Answer<std::vector<CatalogItem>>> GetCatalogItems(std::string catalogVersion = "") = 0;

    virtual Task<Answer<UserInventory>> GetUserInventory() = 0;
    virtual Task<Answer<>> ConsumeItem(std::string itemInstanceId, int consumeCount) = 0;

    // Each player has three key-value stores on the backend: user data, objects and files. The values are JSON. Each
    // update is atomic. GetUserData returns everything if `keys` is empty.

    virtual Task<Answer<>> UpdateUserData(TextMap data) = 0;
    virtual Task<Answer<TextMap>> GetUserData(std::vector<std::string> keys) = 0;
    virtual Task<Answer<>> SetObjects(TextMap objects) = 0;
    virtual Task<Answer<TextMap>> GetObjects() = 0;
    // Files are transferred over HTTP. InitiateFileUploads and GetFiles return a URL for each file name. An uploaded
    // file is not available until FinalizeFileUploads.
    virtual Task<Answer<TextMap>> InitiateFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<>> AbortFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<>> FinalizeFileUploads(std::vector<std::string> fileNames) = 0;
    virtual Task<Answer<TextMap>> GetFiles() = 0;
    virtual HttpClient& FileTransfer() = 0;

    virtual Task<Answer<ExecuteFunctionResult>> ExecuteFunction(std::string functionName, Json parameter) = 0;
    virtual Task<Answer<>> WriteTelemetryEvent(TelemetryEvent event) = 0;
    virtual Task<Answer<>> WriteEvent(TelemetryEvent event) = 0;  // for events that may trigger rules on the backend
    virtual Task<Answer<>> ReportDeviceInfo(Json info) = 0;

protected:
    ~IBackendClient() = default;
};
