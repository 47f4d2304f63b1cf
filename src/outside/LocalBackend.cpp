#include "outside/LocalBackend.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <future>
#include <mutex>
#include <thread>

#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "outside/DeviceClock.h"
#include "outside/OperatorOrderCheck.h"
#include "outside/database/BackendStore.h"
#include "outside/database/LocalFileServer.h"

constexpr int64_t loginLifetime = 24 * 3600 * DeviceClock::TicksPerSecond;
constexpr double requestTimeout = 15;  // in seconds

// Runs BackendStore operations in order on a worker thread. The destructor waits until all queued operations are done.
class BackendThread {
public:
    explicit BackendThread(std::string folder) : _folder(std::move(folder)), _thread([this] { Work(); }) {}
    ~BackendThread() {
        Add(nullptr);
        _thread.join();
    }

    template <class T>
    std::future<Answer<T>> Ask(std::function<Answer<T>(BackendStore&)> question) {
        auto task = std::make_shared<std::packaged_task<Answer<T>()>>([this, question = std::move(question)]() mutable {
            if (!_store) _store = std::make_unique<BackendStore>(_folder);
            return question(*_store);
        });
        Add([task] { (*task)(); });
        return task->get_future();
    }

private:
    void Add(std::function<void()> work) {
        const std::lock_guard lock(_mutex);
        _queue.push_back(std::move(work));
        _added.notify_one();
    }
    void Work() {
        while (true) {
            std::unique_lock lock(_mutex);
            _added.wait(lock, [this] { return !_queue.empty(); });
            const std::function<void()> work = std::move(_queue.front());
            _queue.pop_front();
            lock.unlock();
            if (!work) return;
            work();
        }
    }

    std::string _folder;
    std::unique_ptr<BackendStore> _store;
    std::mutex _mutex;
    std::condition_variable _added;
    std::deque<std::function<void()>> _queue;
    std::thread _thread;
};

LocalBackend::LocalBackend() {
    const std::string folder = _options->backend.empty() ? _options->data + "/backend" : _options->backend;
    std::error_code refused;  // ignored, because some file systems do not support permissions
    const bool isOurs = _options->backend.empty() || !std::filesystem::exists(folder, refused);
    if (const Result<> made = makeFolder(folder); !made) logError("{}", made.error);
    if (isOurs) std::filesystem::permissions(folder, std::filesystem::perms::owner_all, refused);
    _content = std::make_unique<BackendContent>(folder + "/orders.json");
    _thread = std::make_unique<BackendThread>(folder);
}

LocalBackend::~LocalBackend() { end(); }

void LocalBackend::SetOperatorOrderCheck(Ref<const IOperatorOrderCheck> check) { _content->Check = check; }

int64_t LocalBackend::Now() const { return _clock->UtcTicks() + int64_t(SecondsAhead * DeviceClock::TicksPerSecond); }

// Simulates the connection to the backend. A request takes at least one frame. Tests can make it fail, time out or lose
// its connection.
Task<std::optional<BackendError>> LocalBackend::SimulateRequest(std::string operation) {
    std::optional<Fault> fault;
    const auto found =
        std::find_if(_faults.begin(), _faults.end(), [&](auto& each) { return each.operation == operation; });
    if (found != _faults.end()) {
        fault = std::move(*found);
        _faults.erase(found);
    }
    if (operation == Unanswered || Delay > requestTimeout) {
        co_await seconds(requestTimeout);
        throw ConnectionError("{}: there was no answer", operation);
    }
    if (Delay > 0)
        co_await seconds(Delay);
    else
        co_await nextFrame();
    if (fault && !fault->error) throw ConnectionError("{}: the connection broke off", operation);
    co_return fault ? fault->error : std::nullopt;
}

template <class T>
static Answer<T> answerOf(const char* operation, std::future<Answer<T>> answer) {
    try {
        return answer.get();
    } catch (const std::exception& error) {
        logError("{}: {}", operation, error.what());
        return Answer<T>{.Error = BackendError{BackendErrorCodes::ServiceUnavailable, error.what()}};
    }
}

template <class T>
Task<Answer<T>> LocalBackend::Ask(const char* operation, std::function<Answer<T>(BackendStore&)> question) {
    if (const auto error = co_await SimulateRequest(operation)) co_return Answer<T>{.Error = error};
    std::future<Answer<T>> answer = _thread->Ask<T>(std::move(question));
    // Waiting for frames would advance a frame-driven clock, such as the one in tests. With such a clock, answerOf
    // blocks until the result is ready instead.
    if (!_clock->GoesWithFrames()) {
        co_await until([&] { return answer.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    }
    co_return answerOf(operation, std::move(answer));
}

Task<Answer<LoginResult>> LocalBackend::Login(LoginRequest request) {
    const bool titleData = request.InfoRequestParameters.GetTitleData, keepsPlayer = request.KeepCurrentPlayer;
    auto question = [title = _title, request = std::move(request), orders = _content->Orders(),
                     now = Now()](BackendStore& store) { return store.Login(title, request, orders, now); };
    Answer<LoginResult> answer = co_await Ask<LoginResult>("Login", std::move(question));
    if (answer.Error) co_return answer;
    if (!keepsPlayer) _player = answer.Result.PlayFabId;
    answer.Result.TokenExpiration = Now() + loginLifetime;
    if (titleData) answer.Result.InfoResultPayload.TitleData = _content->TitleData();
    co_return answer;
}

template <class T>
Task<Answer<T>> LocalBackend::AskForPlayer(
    const char* operation, std::function<Answer<T>(BackendStore&, const std::string& player)> question) {
    const std::string player = _player;
    if (player.empty()) {
        co_await nextFrame();
        co_return Answer<T>{.Error = BackendError{BackendErrorCodes::InvalidParams, "nobody is logged in"}};
    }
    co_return co_await Ask<T>(operation, [player, question = std::move(question)](BackendStore& store) -> Answer<T> {
        if (store.Knows(player)) return question(store, player);
        return {.Error = BackendError{BackendErrorCodes::AccountNotFound, "the account has been deleted"}};
    });
}

Task<Answer<PlayerProfile>> LocalBackend::GetPlayerProfile(std::string playFabId) {
    return Ask<PlayerProfile>("GetPlayerProfile",
                              [=](BackendStore& store) { return store.GetPlayerProfile(playFabId); });
}

Task<Answer<AccountInfo>> LocalBackend::GetAccountInfo() {
    return AskForPlayer<AccountInfo>("GetAccountInfo",
                                     [](auto& store, auto& player) { return store.GetAccountInfo(player); });
}

Task<Answer<>> LocalBackend::Link(LinkRequest request) {
    return AskForPlayer<Nothing>(
        "Link", [=, title = _title](auto& store, auto& player) { return store.Link(title, player, request); });
}

Task<Answer<>> LocalBackend::Unlink(LoginKinds kind, std::string deviceId) {
    return AskForPlayer<Nothing>("Unlink",
                                 [=](auto& store, auto& player) { return store.Unlink(player, kind, deviceId); });
}

Task<Answer<>> LocalBackend::AddOrUpdateContactEmail(std::string emailAddress) {
    return AskForPlayer<Nothing>("AddOrUpdateContactEmail", [=](auto& store, auto& player) {
        return store.SetAccountValue(player, "ContactEmail", emailAddress);
    });
}

Task<Answer<>> LocalBackend::UpdateUserTitleDisplayName(std::string displayName) {
    return AskForPlayer<Nothing>("UpdateUserTitleDisplayName", [=](auto& store, auto& player) {
        return store.SetAccountValue(player, "DisplayName", displayName);
    });
}

Task<Answer<std::string>> LocalBackend::IssueToken(LoginKinds kind, std::string account) {
    return Ask<std::string>(
        "IssueToken", [=](auto& store) { return Answer<std::string>{.Result = store.IssueToken(kind, account)}; });
}

Task<Answer<std::map<std::string, Json>>> LocalBackend::GetRemoteConfig() {
    const std::optional<BackendError> error = co_await SimulateRequest("GetRemoteConfig");
    co_return Answer<std::map<std::string, Json>>{_content->RemoteConfig(), error};
}

Task<Answer<int64_t>> LocalBackend::GetTime() {
    const std::optional<BackendError> error = co_await SimulateRequest("GetTime");
    co_return Answer<int64_t>{Now(), error};
}

Task<Answer<TextMap>> LocalBackend::GetTitleData(std::vector<std::string> keys) {
    const std::optional<BackendError> error = co_await SimulateRequest("GetTitleData");
    TextMap data = _content->TitleData();
    std::erase_if(data, [&](const auto& each) { return !keys.empty() && !std::ranges::count(keys, each.first); });
    co_return Answer<TextMap>{std::move(data), error};
}

Task<Answer<std::vector<CatalogItem>>> LocalBackend::GetCatalogItems(std::string) {
    const std::optional<BackendError> error = co_await SimulateRequest("GetCatalogItems");
    co_return Answer<std::vector<CatalogItem>>{_content->Catalog(), error};
}

Task<Answer<UserInventory>> LocalBackend::GetUserInventory() {
    return AskForPlayer<UserInventory>(
        "GetUserInventory",
        [now = Now()](BackendStore& store, const std::string& player) { return store.GetUserInventory(player, now); });
}

Answer<> LocalBackend::GrantItem(const std::string& player, const std::string& receipt, const ItemInstance& item) {
    return answerOf("GrantItem", _thread->Ask<Nothing>([&, now = Now()](BackendStore& store) {
        return store.GrantItem(player, receipt, item, now);
    }));
}

Task<Answer<>> LocalBackend::ConsumeItem(std::string itemInstanceId, int consumeCount) {
    return AskForPlayer<Nothing>("ConsumeItem", [=](BackendStore& store, const std::string& player) {
        return store.ConsumeItem(player, itemInstanceId, consumeCount);
    });
}

Task<Answer<>> LocalBackend::UpdateUserData(TextMap data) {
    return AskForPlayer<Nothing>("UpdateUserData",
                                 [data = std::move(data)](BackendStore& store, const std::string& player) {
                                     return store.UpdateUserData(player, data);
                                 });
}

Task<Answer<TextMap>> LocalBackend::GetUserData(std::vector<std::string> keys) {
    return AskForPlayer<TextMap>("GetUserData",
                                 [=](auto& store, auto& player) { return store.GetUserData(player, keys); });
}

Task<Answer<>> LocalBackend::SetObjects(TextMap objects) {
    return AskForPlayer<Nothing>("SetObjects",
                                 [=](auto& store, auto& player) { return store.SetObjects(player, objects); });
}

Task<Answer<TextMap>> LocalBackend::GetObjects() {
    return AskForPlayer<TextMap>("GetObjects", [](auto& store, auto& player) { return store.GetObjects(player); });
}

Task<Answer<TextMap>> LocalBackend::InitiateFileUploads(std::vector<std::string> fileNames) {
    return AskForPlayer<TextMap>(
        "InitiateFileUploads", [=](auto& store, auto& player) { return store.InitiateFileUploads(player, fileNames); });
}

Task<Answer<>> LocalBackend::AbortFileUploads(std::vector<std::string> fileNames) {
    return AskForPlayer<Nothing>("AbortFileUploads",
                                 [=](auto& store, auto& player) { return store.AbortFileUploads(player, fileNames); });
}

Task<Answer<>> LocalBackend::FinalizeFileUploads(std::vector<std::string> fileNames) {
    return AskForPlayer<Nothing>(
        "FinalizeFileUploads", [=](auto& store, auto& player) { return store.FinalizeFileUploads(player, fileNames); });
}

Task<Answer<TextMap>> LocalBackend::GetFiles() {
    return AskForPlayer<TextMap>("GetFiles", [](auto& store, auto& player) { return store.GetFiles(player); });
}

Task<Answer<std::string>> LocalBackend::PutFile(std::string address, std::string content) {
    return Ask<std::string>("PutFile", [=](auto& store) { return store.PutFile(address, content); });
}

Task<Answer<std::string>> LocalBackend::GetFile(std::string address) {
    return Ask<std::string>("GetFile", [=](auto& store) { return store.GetFile(address); });
}

HttpClient& LocalBackend::FileTransfer() {
    if (!_fileServer) _fileServer = std::make_unique<LocalFileServer>(*this);
    return _fileServer->Client();
}

Task<Answer<ExecuteFunctionResult>> LocalBackend::ExecuteFunction(std::string functionName, Json) {
    return AskForPlayer<ExecuteFunctionResult>(
        "ExecuteFunction", [=](auto& store, auto& player) { return store.ExecuteFunction(player, functionName); });
}

Task<Answer<>> LocalBackend::WriteTelemetryEvent(TelemetryEvent event) {
    return Record("WriteTelemetryEvent", std::move(event));
}

Task<Answer<>> LocalBackend::WriteEvent(TelemetryEvent event) { return Record("WriteEvent", std::move(event)); }

Task<Answer<>> LocalBackend::ReportDeviceInfo(Json info) {
    return Record("ReportDeviceInfo", {"backend", "device_info", std::move(info)});
}

Task<Answer<>> LocalBackend::Record(const char* operation, TelemetryEvent event) {
    return AskForPlayer<Nothing>(operation, [event = std::move(event), now = Now()](auto& store, auto& player) {
        return store.WriteTelemetryEvent(player, event, now);
    });
}

Task<Answer<std::vector<TelemetryEvent>>> LocalBackend::GetTelemetryEvents() {
    using Events = std::vector<TelemetryEvent>;
    return AskForPlayer<Events>("GetTelemetryEvents", [](auto& store, auto& player) {
        return Answer<Events>{.Result = store.GetTelemetryEvents(player)};
    });
}
