#include "backend/game/TollmarkPlayfabService.h"

#include <cstdlib>

#include "analytics/api/AnalyticsInitialized.h"
#include "analytics/api/FireBaseEvents.h"
#include "analytics/api/SDKLauncher.h"
#include "analytics/api/UpdateAdjustDetailsEvent.h"
#include "backend/api/BackendLostEvent.h"
#include "backend/api/RemoteConfigMessages.h"
#include "backend/client/ServerService.h"
#include "backend/game/CloudSave.h"
#include "backend/game/TollmarkPlayfabSettings.h"
#include "core/GameVersion.h"
#include "core/application/DelayedLogging.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/save/data/AccountData.h"
#include "core/util/NetworkCheck.h"
#include "engine/base/log.h"
#include "outside/AdMediation.h"
#include "outside/Attribution.h"
#include "outside/CrashReporter.h"

CONTENT(TollmarkPlayfabSettings, TitleId, ProjectNamespace, UsePartitionedSaveData, ClientSettings, PlayFabVersion)

// Keys of the player's data on the backend.
static constexpr const char *GiftingKey = "Gift", *BackFillDataKey = "BackFill";

static constexpr int QuickInitAttempts = 4;
static constexpr double LaterInitAttempts = 5;  // seconds between attempts, after the first few
static constexpr double LaterTimeAttempts = 5;

template <class... Args>
static void DebugLog(std::string_view text, const Args&... args) {
    logInfo("[TollmarkPlayfabService] {}", format(text, args...));
}

TollmarkPlayfabService::TollmarkPlayfabService()
    : _gift(GiftingKey, &AccountData::GrantedGift), _backFill(BackFillDataKey, &AccountData::AppliedBackFill) {
    on([this](const RemoteConfigLoadedEvent&) {
        if (_serverService) _serverService->ClientSettings = _tollmarkPlayfabSettings->ClientSettings;
    });
}

TollmarkPlayfabService::~TollmarkPlayfabService() { end(); }

void TollmarkPlayfabService::end() {
    LivingObject::end();
    for (LivingObject* part :
         std::initializer_list<LivingObject*>{&Updates, &_gift, &_backFill, &_googlePlayAuthService})
        part->end();
    _serverService.reset();  // destroyed here, while the services that it uses still exist
}

void TollmarkPlayfabService::Start() {
    if (StartedInitializing)
        return logWarning("[TollmarkPlayfabService] Playfab service is trying to initialize again.");
    StartedInitializing = true;
    run(Initialize());
}

Task<> TollmarkPlayfabService::Initialize() {
    if (co_await _networkCheck->CheckNetworkReachable(true)) co_await Connect();
}

Task<> TollmarkPlayfabService::ConnectAgain() {
    IsInitialized = false;
    _updatesTimer.cancel();
    publish(BackendLostEvent());
    co_await nextFrame();  // Connect destroys the ServerService, which is still raising OnLoginLost
    co_await Connect();
}

Task<> TollmarkPlayfabService::Connect() {
    for (int attempt = 1; !co_await StartServerService(); ++attempt) {
        if (attempt >= QuickInitAttempts) co_await seconds(LaterInitAttempts);  // the problem may be temporary
    }
    Updates.UpdateRemoteLockedFeatures();
    if (!co_await Updates.CheckIfClientIsUpToDate(true, false)) co_return;
    _updatesTimer = Updates.RunRemoteUpdateSettingsTimer();
    DebugLog("_serverService Initialized.");
    DebugLog("Initialization complete.");
    SetAllGiftingData();
    BackfillCohortingData = _backFill.Read();
    IsInitialized = true;
    run(AssignAdjustSDKID());
    run(AssignMaxSDKID());
    _crashReporter->SetUserId(ServerService::User().UserData.UserMasterId);
    co_await SaveDeviceVersion(GameVersion::Number());
}

Task<bool> TollmarkPlayfabService::StartServerService() {
    DebugLog("Spawning ServerPrefab.");
    {
        const Scope::Injecting here(*_scope);
        _serverService = std::make_unique<ServerService>();
    }
    on(_serverService->OnLoginLost, &TollmarkPlayfabService::ConnectAgain);
    if (!AnalyticsInitialized::Initialized) co_await until([] { return *AnalyticsInitialized::Initialized; });

    DebugLog("Initializing _serverService.");
    _serverService->LoginDataFetchSettings = {.Inventory = true, .FastUserData = false, .Statistics = false};
    _serverService->ClientSettings = _tollmarkPlayfabSettings->ClientSettings;
    _serverService->PlayFabVersion = _tollmarkPlayfabSettings->PlayFabVersion;
    PlayerInfoOptions playerInfo{.UserDataKeys = CloudSave::KeysToDownload(),
                                 .GetPlayerProfile = true,
                                 .GetTitleData = true,
                                 .GetUserData = true,
                                 .GetUserInventory = true};
    for (const char* key : {GiftingKey, BackFillDataKey, RemoteUpdateChecker::LocalDeviceDataKey})
        playerInfo.UserDataKeys.push_back(key);
    LoadingTimeTracking::AddLoadingTime("Playfab started");
    const char* secretKey = std::getenv("TOLLMARK_BACKEND_SECRET_KEY");
    std::string problem;
    try {
        co_await _sdkLauncher->InitialiseSDK(
            "Playfab Save Data", "n/a",
            _serverService->Initialise({_tollmarkPlayfabSettings->TitleId, secretKey ? secretKey : ""},
                                       _tollmarkPlayfabSettings->ProjectNamespace, std::move(playerInfo),
                                       {&_googlePlayAuthService}));
        UnknownErrorPoppedUp = false;
        co_return true;
    } catch (const std::exception& error) {
        problem = error.what();
    }
    const auto says = [&](const char* text) { return problem.find(text) != problem.npos; };
    UnknownErrorPoppedUp = !says("No user logged in") && !says("code: 400");
    logError("Playfab Error Thrown: {}", problem);
    co_return false;
}

// Converts numbers and booleans to strings, because a gift may contain 50 or true where a string is expected.
static void TurnValuesIntoTexts(Json& json) {
    if (json.isList()) {
        for (Json& item : json.items()) TurnValuesIntoTexts(item);
    } else if (json.isObject()) {
        for (auto& [name, value] : json.members()) TurnValuesIntoTexts(value);
    } else if (!json.isText() && !json.isNull()) {
        Json text = json.write();
        text.copyLocation(json);
        json = std::move(text);
    }
}

// Reads the gift from the player's data. An invalid gift stays on the backend until it has been corrected.
void TollmarkPlayfabService::SetAllGiftingData() {
    const std::string& text = _gift.Read();
    if (text.empty()) return;
    Json gift;
    std::string problem = "it is no object";
    if (!Json::parse(text, gift, problem) || !gift.isObject())
        return logError("Could not deseralize gift reward {}", problem);
    FieldReader reader(GiftingKey);
    GiftedRewardData = ReadGift(std::move(gift), reader);
}

std::optional<AllGiftedRewardData> TollmarkPlayfabService::ReadGift(Json json, FieldReader& reader) {
    TurnValuesIntoTexts(json);
    AllGiftedRewardData gift;
    return reader.read(typeOf<AllGiftedRewardData>(), &gift, json) ? std::optional(std::move(gift)) : std::nullopt;
}

void TollmarkPlayfabService::DropWhatTheSaveHasHad(IPlayerDataService& playerData) {
    if (!_gift.OfferTo(playerData)) GiftedRewardData.reset();
    if (!_backFill.OfferTo(playerData)) BackfillCohortingData.clear();
}

Task<> TollmarkPlayfabService::WaitForInitialized() {
    if (!IsInitialized) co_await until([this] { return IsInitialized; });
}

Task<> TollmarkPlayfabService::SaveDeviceVersion(std::string version) {
    Json data = Json::object();
    data.set("VersionUsed", version);
    return ServerService::Server().UserData.SaveAsync(RemoteUpdateChecker::LocalDeviceDataKey, std::move(data));
}

void TollmarkPlayfabService::ResetDeviceVersion() {
    if (IsInitialized) run(SaveDeviceVersion("0.1.0"));
}

Task<> TollmarkPlayfabService::AssignAdjustSDKID() {
    co_await until([this] { return _attribution->ArePartnersLaunched; });
    const std::string& id = ServerService::User().UserData.UserMasterId;
    _attribution->SetGlobalParameter("PlayfabID", id);
    _attribution->SetGlobalParameter("xsolla_cuid", id);
    publish(PlayerIdSentToAdjustEvent());
    DelayedLogging::AddNewDelayedLog("Adjust Xsolla CUID Assigned: " + id);
}

Task<> TollmarkPlayfabService::AssignMaxSDKID() {
    co_await until([this] { return _adMediation->Initialized(); });
    _adMediation->SetUserId(ServerService::User().UserData.UserMasterId);
}

void TollmarkPlayfabService::SendTelemetry(std::string eventName, Json eventData) {
    if (_serverService) run(TrySendTelemetry(std::move(eventName), std::move(eventData)));
}

Task<> TollmarkPlayfabService::TrySendTelemetry(std::string eventName, Json eventData) {
    try {
        co_await _serverService->WriteTelemetryEvent(std::move(eventData), std::move(eventName));
    } catch (const std::exception& error) {
        FireBaseEvents::LogFailure(error.what());
    }
}

Task<bool> TollmarkPlayfabService::DownloadServerTime() {
    for (int attempt = 1; attempt <= 3; ++attempt) {
        if (co_await TryDownloadServerTime()) co_return true;
    }
    co_return false;
}

Task<bool> TollmarkPlayfabService::TryDownloadServerTime() {
    PlayFabServerAdapter& server = ServerService::Server();
    if (server.DownloadingServerTime())
        co_await until([&] { return !server.DownloadingServerTime(); });
    else if (!server.ServerTimeDownloaded())
        co_await server.UpdateServerUTCTime();
    co_return server.ServerTimeDownloaded();
}

std::string TollmarkPlayfabService::GetPlayerId() const {
    return ServerService::HasUser() ? ServerService::User().UserData.UserMasterId : "";
}

Task<int64_t> TollmarkPlayfabService::GetServerTimeTicks() {
    co_await WaitForInitialized();
    while (!co_await DownloadServerTime()) co_await seconds(LaterTimeAttempts);
    co_return ServerService::Server().ServerTimeUTCNow().Ticks();
}
