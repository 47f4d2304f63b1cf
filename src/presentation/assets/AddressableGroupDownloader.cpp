#include "presentation/assets/AddressableGroupDownloader.h"

#include <algorithm>
#include <cmath>

#include "analytics/api/FireBaseEvents.h"
#include "engine/base/log.h"
#include "engine/storage/content_downloader.h"

static constexpr double retrySeconds = 0.5;
static constexpr const char* startGroups[] = {"Character", "SpriteImage", "Particle", "Default"};

static std::string SizeText(double bytes, int kilobyteDecimals) {
    if (bytes >= 1e9) return format("{:.1f}GB", bytes / 1e9);
    if (bytes >= 1e6) return format("{:.1f}MB", bytes / 1e6);
    if (bytes >= 1e3) return format("{:.{}f}KB", bytes / 1e3, kilobyteDecimals);
    return format("{:.0f}B", bytes);
}

Task<> AddressableGroupDownloader::DownloadAddressableGroup() {
    co_await Initialize();
    for (const char* group : startGroups) run(DownloadAddressableGroup(group));
}

Task<> AddressableGroupDownloader::DownloadAddressableGroup(std::string groupName) {
    _groups[groupName].progress = 0;
    co_await Initialize();
    if (_initialized) co_await DownloadAndLoadGroup(groupName);
}

// Reads the list of groups. Calls made while it is still loading wait for the same request.
Task<> AddressableGroupDownloader::Initialize() {
    if (_initialized) co_return;
    if (!_initializing.running()) _initializing = ReadLists();
    if (_initializing.running()) co_await until([this] { return !_initializing.running(); });
}

Task<> AddressableGroupDownloader::ReadLists() {
    while (true) {
        const Result<> result = co_await _content->initialise();
        _initialized = bool(result);
        if (_initialized) co_return;
        logError("Failed to read the lists of the content: {}", result.error);
        if (CheckCanNotAccessAddressables(result.error)) co_return;
        co_await seconds(retrySeconds);
    }
}

Task<> AddressableGroupDownloader::DownloadAndLoadGroup(std::string groupName) {
    const bool isOver = co_await TryDownload(groupName);
    Group& group = _groups[groupName];
    group.actionState.clear();
    group.progress = 1;
    if (!isOver) run(Retry(groupName));
}

Task<> AddressableGroupDownloader::Retry(std::string groupName) {
    co_await seconds(retrySeconds);
    co_await DownloadAndLoadGroup(groupName);
}

// Tries once to download a group. Returns false if the download should be retried.
Task<bool> AddressableGroupDownloader::TryDownload(std::string groupName) {
    Group& group = _groups[groupName];
    group.actionState = "Checking Asset Group: 0.0%";
    const Result<std::vector<std::string>> names = co_await _content->locate({groupName});
    if (!names) {
        logError("Failed to load resource locations for group: {}: {}", groupName, names.error);
        co_return CheckCanNotAccessAddressables(names.error);
    }
    if (names->empty()) {
        group.isLoaded = true;
        co_return false;  // Retry: the server may offer content for this group later.
    }
    logInfo("Found {} assets in group: {}", names->size(), groupName);

    group.actionState = format("Discovering Asset Group Download Size: [{}] 0.0%", groupName);
    const Result<uint64_t> size = co_await _content->downloadSize(groupName);
    if (!size) {
        logError("Failed to check download size for group: {}: {}", groupName, size.error);
        co_return CheckCanNotAccessAddressables(size.error);
    }
    if (*size == 0) {
        group.isLoaded = true;
        logInfo("Group {} is already downloaded or does not require downloading.", groupName);
        co_return true;
    }

    const std::string total = SizeText(double(*size), 0);
    logInfo("Downloading group: {} ({} bytes) ({})", groupName, *size, total);
    Task<Result<>> download = _content->download(groupName);
    while (download.running()) {
        group.progress = float(_content->progress(groupName));
        group.actionState =
            format("Downloading Assets [{}]: {} / {} - {:.1f}%", groupName,
                   SizeText(std::floor(double(*size) * group.progress), 1), total, std::ceil(group.progress * 100));
        co_await nextFrame();
    }
    const Result<> result = download.result();
    if (!result) {
        logError("Failed to download group: {}: {}", groupName, result.error);
        co_return CheckCanNotAccessAddressables(result.error);
    }
    logInfo("Successfully downloaded group: {}", groupName);
    group.isLoaded = true;
    co_return true;
}

// Returns true if retrying is useless, because no secure connection can be made.
bool AddressableGroupDownloader::CheckCanNotAccessAddressables(const std::string& error) {
    if (error.find(HttpResponse::noSecureConnection) == error.npos) return false;
    _canNotAccessAddressables = true;
    FireBaseEvents::LogFailure("Addressables could not be loaded: " + error);
    return true;
}

bool AddressableGroupDownloader::AllLoaded() const {
    return _initialized && std::ranges::all_of(_groups, [](auto& group) { return group.second.isLoaded; });
}

bool AddressableGroupDownloader::HasAddressableGroupLoaded(const std::string& groupId) const {
    const auto found = _groups.find(groupId);
    return found != _groups.end() && found->second.isLoaded;
}

float AddressableGroupDownloader::DownloadProgressTotal() const {
    float total = 0;
    for (const auto& [name, group] : _groups) total += group.progress;
    return _groups.empty() ? 0 : total / float(_groups.size());
}

std::vector<std::string> AddressableGroupDownloader::CurrentActionStates() const {
    std::vector<std::string> states;
    for (const auto& [name, group] : _groups) {
        if (!group.actionState.empty()) states.push_back(group.actionState);
    }
    return states;
}
