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

// The game's part of the backend client: it starts the client, gives the server's time and takes what the game's
// operators send.
class TollmarkPlayfabService : public LivingObject,
                               public IBackendSessionInfo,
                               public IRemoteFeatureLocks,
                               public Startable {
public:
    TollmarkPlayfabService();
    ~TollmarkPlayfabService() override;
    void end() override;
    void Start() override;

    bool IsInitialized = false;         // whether the player is logged in; see BackendLostEvent
    bool UnknownErrorPoppedUp = false;  // whether the last attempt to start failed for another reason than the login
    Task<> WaitForInitialized();

    Task<bool> DownloadServerTime();  // tries three times at most

    std::string GetPlayerId() const override;
    Task<int64_t> GetServerTimeTicks() override;

    // Holds what the game's operators ask of this build.
    struct RemoteUpdateSettings RemoteUpdateSettings;
    RemoteUpdateChecker Updates{RemoteUpdateSettings, *this};

    // What the operators have sent to this player. Each delivery comes again at every start until its receiver calls
    // NoteGiftGranted or NoteBackFillApplied. Both force a save, which must have the whole delivery (see
    // SaveTransaction).
    std::optional<AllGiftedRewardData> GiftedRewardData;  // waits for the next level of the main campaign
    std::string BackfillCohortingData;
    // Reads a gift, and returns nothing if it has a mistake.
    static std::optional<AllGiftedRewardData> ReadGift(Json json, FieldReader& reader);
    void DropWhatTheSaveHasHad(IPlayerDataService& playerData);  // call this as soon as the save has been chosen
    void NoteGiftGranted() { _gift.NoteReceived(); }
    void NoteBackFillApplied() { _backFill.NoteReceived(); }

    void SendTelemetry(std::string eventName, Json eventData);
    void ResetDeviceVersion();  // after this, any build counts as a newer one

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
