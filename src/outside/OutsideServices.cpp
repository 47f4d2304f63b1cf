#include "outside/OutsideServices.h"

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "outside/AdMediation.h"
#include "outside/Analytics.h"
#include "outside/Attribution.h"
#include "outside/CrashReport.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceId.h"
#include "outside/DeviceInfo.h"
#include "outside/LocalBackend.h"
#include "outside/LocalRemoteConfig.h"
#include "outside/OnlineServices.h"
#include "outside/billing/LocalStore.h"
#include "outside/billing/LocalWebShop.h"
#include "outside/sheet/LocalPages.h"
#include "outside/sheet/PlainSheet.h"
#include "outside/signin/CredentialStore.h"
#include "outside/signin/LocalSignIn.h"

// What stands in for a service that this device has no part in: it is ready at once, and the log shows what it would
// have been told.
namespace {

class NoOnlineServices : public Living, public IOnlineServices {
public:
    Task<> Initialise(std::string) override { co_return; }
};

class LogPurchaseAnalytics : public IPurchaseAnalytics {
public:
    void SyncPurchases() override { logInfo("Purchase analytics: sync"); }
};

class NoAdMediation : public IAdMediation {
public:
    bool Initialized() const override { return true; }
    void SetUserId(const std::string& playerId) override { logInfo("Advertising: player {}", playerId); }
};

class NoAnalytics : public IAnalytics {
public:
    bool Initialized() const override { return true; }
    void StartDataCollection() override { logInfo("Analytics: allowed"); }
    void StopDataCollection() override { logInfo("Analytics: refused"); }
};

class NoAttribution : public IAttribution {
public:
    bool Launched() const override { return true; }
    void SetGlobalParameter(const std::string& name, const std::string& value) override {
        logInfo("Attribution: {} = {}", name, value);
    }
    void TrackEvent(const std::string& name) override { logInfo("Attribution: {}", name); }
};

class LogCrashReport : public ICrashReport {
public:
    void SetUserId(const std::string& playerId) override { logInfo("Crash report: player {}", playerId); }
    void LogBreadCrumb(const std::string& text) override { logInfo("{}", text); }
    void LogException(const std::string& text) override { logError("{}", text); }
};

}  // namespace

void AddOutsideServices(Scope& scope) {
    const bool offScreen = !scope.get<ProgramOptions>().picture.empty();
    if (offScreen)
        scope.service<FrameClock, DeviceClock>();
    else
        scope.service<DeviceClock>();
    scope.service<DeviceId>();
    scope.service<DeviceInfo>();
    scope.service<LocalBackend, IBackendClient>();
    scope.service<LocalRemoteConfig, IRemoteConfigClient>();
    scope.service<PlainSheet>();
    scope.service<LocalPages>();
    scope.service<CredentialStore>();
    scope.service<LocalSignIn, ISocialSignIn>();
    scope.service<NoOnlineServices, IOnlineServices>();
    scope.service<LocalStore, IBilling>();
    scope.service<LocalWebShop, IWebShop>();
    scope.service<LogPurchaseAnalytics, IPurchaseAnalytics>();
    scope.service<NoAdMediation, IAdMediation>();
    scope.service<NoAnalytics, IAnalytics>();
    scope.service<NoAttribution, IAttribution>();
    scope.service<LogCrashReport, ICrashReport>();
    scope.get<LocalPages>();  // it only listens, so nobody else would make it
}
