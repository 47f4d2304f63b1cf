#pragma once
#include <memory>

#include "engine/base/scope.h"
#include "outside/BackendClient.h"

class BackendContent;
class BackendThread;
class DeviceClock;
struct ProgramOptions;

// The backend on the player's own device: it keeps everything in the folder "backend" of the player's data and needs
// no network. The disk is waited for on a thread of its own.
class LocalBackend final : public Living, public IBackendClient {
public:
    LocalBackend();
    ~LocalBackend() override;

    void Configure(BackendApiSettings settings) override { _title = std::move(settings.TitleId); }
    Task<Answer<LoginResult>> Login(LoginRequest request) override;
    void ForgetAllCredentials() override { _player.clear(); }
    Task<Answer<PlayerProfile>> GetPlayerProfile(std::string playFabId) override;
    Task<Answer<>> Unlink(LoginKinds kind) override;
    Task<Answer<int64_t>> GetTime() override;
    Task<Answer<TextMap>> GetTitleData() override;
    Task<Answer<std::vector<CatalogItem>>> GetCatalogItems() override;
    Task<Answer<UserInventory>> GetUserInventory() override;
    Task<Answer<>> ConsumeItem(std::string itemInstanceId, int consumeCount) override;
    Task<Answer<>> UpdateUserData(TextMap data) override;
    Task<Answer<>> WriteTelemetryEvent(TelemetryEvent event) override;

    // How tests and testers make it misbehave.
    void FailNext(std::string operation, BackendError error) { _faults.push_back({std::move(operation), error}); }
    void DropNext(std::string operation) { _faults.push_back({std::move(operation), {}}); }  // a ConnectionError
    double Delay = 0;                                                                        // seconds until an answer
    double SecondsAhead = 0;                                                                 // of the device's clock

private:
    struct Fault {
        std::string operation;
        std::optional<BackendError> error;
    };
    // What every operation has in common: faults, delay, and the question to the store on its thread.
    template <class T, class Question>
    Task<Answer<T>> Ask(const char* operation, Question question);
    template <class T, class Question>
    Task<Answer<T>> AskForPlayer(const char* operation, Question question);  // who must be logged in
    Task<std::optional<BackendError>> Travel(std::string operation);
    int64_t Now() const;

    Inject<DeviceClock> _clock;
    Inject<ProgramOptions> _options;
    std::unique_ptr<BackendContent> _content;
    std::unique_ptr<BackendThread> _thread;
    std::string _title, _player;
    std::vector<Fault> _faults;
};
