#pragma once
#include <memory>
#include <optional>

#include "backend/api/IBackendSessionInfo.h"
#include "backend/game/PlayerDelivery.h"
#include "backend/game/RemoteUpdateChecker.h"
#include "backend/signin/GooglePlayAuthService.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/content.h"
#include "rewards/api/AllGiftedRewardData.h"

class IAdMediation;
class IAttribution;
class ICrashReporter;
class NetworkCheck;
class SDKLauncher;
class ServerService;
struct TollmarkPlayfabSettings;

// Connects the game to the backend, and provides the server time, remote update settings and gifts from the game's
// operators.
class TollmarkPlayfabService : public LivingObject,
                               public IBackendSessionInfo,
                               public IRemoteFeatureLocks,
                               public Startable {
public:
    TollmarkPlayfabService();
    ~TollmarkPlayfabService() override;
    void end() override;
    void Start() override;

    // Whether the player is logged in. Stays false if this build is outdated. See BackendLostEvent.
    bool IsInitialized = false;
    // Whether the last attempt to connect failed for a reason other than a failed login or an HTTP 400 error.
    bool UnknownErrorPoppedUp = false;
    Task<> WaitForInitialized();

    Task<bool> DownloadServerTime();  // tries up to three times

    std::string GetPlayerId() const override;
    Task<int64_t> GetServerTimeTicks() override;

    struct RemoteUpdateSettings RemoteUpdateSettings;
    RemoteUpdateChecker Updates{RemoteUpdateSettings, *this};

    // What the game's operators have sent to this player. A delivery is repeated at every start until NoteGiftGranted
    // or NoteBackFillApplied is called. Both force a save, which must contain the whole delivery (see SaveTransaction).
    std::optional<AllGiftedRewardData> GiftedRewardData;  // granted in the next level of the main campaign
    std::string BackfillCohortingData;
    // Parses a gift. Returns nullopt if it contains an error.
    static std::optional<AllGiftedRewardData> ReadGift(Json json, FieldReader& reader);
    // Discards deliveries that the save has already received. Call this as soon as the save has been chosen.
    void DropWhatTheSaveHasHad(IPlayerDataService& playerData);
    void NoteGiftGranted() { _gift.NoteReceived(); }
    void NoteBackFillApplied() { _backFill.NoteReceived(); }

    void SendTelemetry(std::string eventName, Json eventData);
    void ResetDeviceVersion();  // resets the last used build, so that an older one can be run again

private:
    Task<> Initialize();
    Task<> Connect();
    Task<> ConnectAgain();
    Task<bool> StartServerService();
    void SetAllGiftingData();
    Task<> SaveDeviceVersion(std::string version);
    Task<> AssignAdjustSDKID();
    Task<> AssignMaxSDKID();
    Task<bool> TryDownloadServerTime();
    Task<> TrySendTelemetry(std::string eventName, Json eventData);

    static inline PerGame<bool> StartedInitializing = false;
    Asset<TollmarkPlayfabSettings> _tollmarkPlayfabSettings{"backend/TollmarkPlayfabSettings"};
    Inject<Scope> _scope;
    Inject<NetworkCheck> _networkCheck;
    Inject<SDKLauncher> _sdkLauncher;
    Inject<IAttribution> _attribution;
    Inject<IAdMediation> _adMediation;
    Inject<ICrashReporter> _crashReporter;
    GooglePlayAuthService _googlePlayAuthService;
    PlayerDelivery _gift, _backFill;
    std::unique_ptr<ServerService> _serverService;
    Task<> _updatesTimer;
};
