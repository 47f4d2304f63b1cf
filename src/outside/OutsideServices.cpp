#include "outside/OutsideServices.h"

#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceId.h"
#include "outside/DeviceInfo.h"
#include "outside/DeviceMeter.h"
#include "outside/LocalBackend.h"
#include "outside/LocalRemoteConfig.h"
#include "outside/SimulatedFaults.h"
#include "outside/ads/LocalAdMediation.h"
#include "outside/analytics/LocalAnalytics.h"
#include "outside/billing/LocalBilling.h"
#include "outside/billing/LocalWebShop.h"
#include "outside/dialog/LocalWebsite.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "outside/games/LocalGamesPlatform.h"
#include "outside/notifications/LocalNotificationScheduler.h"
#include "outside/partners/LocalConsentPlatform.h"
#include "outside/partners/LocalCrashReporter.h"
#include "outside/partners/LocalPartners.h"
#include "outside/partners/PartnerMessageLog.h"
#include "outside/signin/CredentialStore.h"
#include "outside/signin/LocalSignIn.h"

void AddOutsideServices(Scope& scope) {
    if (scope.get<ProgramOptions>().isHeadless())
        scope.service<SimulatedClock, DeviceClock>();
    else
        scope.service<DeviceClock>();
    scope.service<DeviceId>();
    scope.service<DeviceInfo>();
    scope.service<DeviceMeter>();
    scope.service<LocalBackend, IBackendClient>();
    scope.service<LocalRemoteConfig, IRemoteConfigClient>();
    scope.service<LocalNotificationScheduler, INotificationScheduler>();
    scope.service<MockPlatformDialog>();
    scope.service<LocalWebsite>();
    scope.service<CredentialStore>();
    scope.service<LocalSignIn, ISocialSignIn>();
    scope.service<LocalTrackingIds, ITrackingIds>();
    scope.service<LocalBilling, IBilling>();
    scope.service<LocalWebShop, IWebShop>();
    scope.service<LocalPurchaseAnalytics, IPurchaseAnalytics>();
    scope.service<LocalAdMediation, IAdMediation>();
    scope.service<LocalAnalytics, IAnalytics>();
    scope.service<SimulatedFaults>();
    scope.service<PartnerMessageLog>();
    scope.service<LocalAttribution, IAttribution>();
    scope.service<LocalPartnerAnalytics, IPartnerAnalytics>();
    scope.service<LocalConsentPlatform, IConsentPlatform>();
    scope.service<LocalGamesPlatform, IGamesPlatform>();
    scope.service<TesterListServer>();
    scope.service<LocalCrashReporter, ICrashReporter>();
    scope.get<LocalWebsite>();  // created now, so that it handles WebPageOpened from the start
}
