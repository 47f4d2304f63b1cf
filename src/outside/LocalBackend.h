#pragma once
#include <functional>
#include <memory>

#include "engine/base/scope.h"
#include "outside/BackendClient.h"

class BackendContent;
class BackendStore;
class BackendThread;
class DeviceClock;
class LocalFileServer;
struct ProgramOptions;

// A local stand-in for the backend, which needs no network. Stores everything in the subfolder "backend" of the data
// folder, or in the folder given by --backend. The database runs on its own thread.
class LocalBackend final : public LivingObject, public IBackendClient {
public:
    LocalBackend();
    ~LocalBackend() override;

    void Configure(BackendApiSettings settings) override { _title = std::move(settings.TitleId); }
    Task<Answer<LoginResult>> Login(LoginRequest request) override;
    void ForgetAllCredentials() override { _player.clear(); }
    Task<Answer<PlayerProfile>> GetPlayerProfile(std::string playFabId) override;
    Task<Answer<AccountInfo>> GetAccountInfo() override;
    Task<Answer<>> Link(LinkRequest request) override;
    Task<Answer<>> Unlink(LoginKinds kind, std::string deviceId = "") override;
    Task<Answer<>> AddOrUpdateContactEmail(std::string emailAddress) override;
    Task<Answer<>> UpdateUserTitleDisplayName(std::string displayName) override;
    Task<Answer<int64_t>> GetTime() override;
    Task<Answer<TextMap>> GetTitleData(std::vector<std::string> keys = {}) override;
    Task<Answer<std::vector<CatalogItem>>> GetCatalogItems(std::string catalogVersion = "") override;
    Task<Answer<UserInventory>> GetUserInventory() override;
    Task<Answer<>> ConsumeItem(std::string itemInstanceId, int consumeCount) override;
    Task<Answer<>> UpdateUserData(TextMap data) override;
    Task<Answer<TextMap>> GetUserData(std::vector<std::string> keys) override;
    Task<Answer<>> SetObjects(TextMap objects) override;
    Task<Answer<TextMap>> GetObjects() override;
    Task<Answer<TextMap>> InitiateFileUploads(std::vector<std::string> fileNames) override;
    Task<Answer<>> AbortFileUploads(std::vector<std::string> fileNames) override;
    Task<Answer<>> FinalizeFileUploads(std::vector<std::string> fileNames) override;
    Task<Answer<TextMap>> GetFiles() override;
    HttpClient& FileTransfer() override;
    Task<Answer<ExecuteFunctionResult>> ExecuteFunction(std::string functionName, Json parameter) override;
    Task<Answer<>> WriteTelemetryEvent(TelemetryEvent event) override;
    Task<Answer<>> WriteEvent(TelemetryEvent event) override;
    Task<Answer<>> ReportDeviceInfo(Json info) override;

    void SetOperatorOrderCheck(Ref<const class IOperatorOrderCheck> check);

    // The local stand-ins for other services use these functions.

    int64_t Now() const;
    // Grants an item to a player, at most once per receipt. Blocks until the item is stored.
    Answer<> GrantItem(const std::string& player, const std::string& receipt, const ItemInstance& item);
    Task<Answer<std::string>> IssueToken(LoginKinds kind, std::string account);
    Task<Answer<std::string>> PutFile(std::string address, std::string content);
    Task<Answer<std::string>> GetFile(std::string address);
    Task<Answer<std::map<std::string, Json>>> GetRemoteConfig();
    // Simulates only the delay and the faults of a request.
    Task<std::optional<BackendError>> SimulateRequest(std::string operation);

    Task<Answer<std::vector<TelemetryEvent>>> GetTelemetryEvents();  // returns the current player's events

    // These members simulate faults of the backend, for tests and debugging.

    void FailNext(std::string operation, BackendError error) { _faults.push_back({std::move(operation), error}); }
    // Makes the next call of `operation` throw a ConnectionError.
    void DropNext(std::string operation) { _faults.push_back({std::move(operation), {}}); }

    double Delay = 0;         // response delay, in seconds
    std::string Unanswered;   // the name of an operation that times out
    double SecondsAhead = 0;  // how many seconds the backend's clock is ahead of the device's

private:
    struct Fault {
        std::string operation;
        std::optional<BackendError> error;
    };
    // Runs `question` on the store's thread, after simulating the request's delay and faults.
    template <class T>
    Task<Answer<T>> Ask(const char* operation, std::function<Answer<T>(BackendStore&)> question);
    // Like Ask, but for the current player. Returns an error if nobody is logged in or the account has been deleted.
    template <class T>
    Task<Answer<T>> AskForPlayer(const char* operation,
                                 std::function<Answer<T>(BackendStore&, const std::string& player)> question);
    Task<Answer<>> Record(const char* operation, TelemetryEvent event);

    Inject<DeviceClock> _clock;
    Inject<ProgramOptions> _options;
    std::unique_ptr<BackendContent> _content;
    std::unique_ptr<BackendThread> _thread;
    std::unique_ptr<LocalFileServer> _fileServer;
    std::string _title, _player;
    std::vector<Fault> _faults;
};
