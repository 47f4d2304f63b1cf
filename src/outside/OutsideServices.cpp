#include "outside/OutsideServices.h"

#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceId.h"
#include "outside/DeviceInfo.h"
#include "outside/DeviceMeter.h"
#include "outside/LocalBackend.h"
#include "outside/LocalRemoteConfig.h"
#include "outside/OutsideFaults.h"
#include "outside/ads/LocalAdMediation.h"
#include "outside/analytics/LocalAnalytics.h"
#include "outside/billing/LocalStore.h"
#include "outside/billing/LocalWebShop.h"
#include "outside/games/LocalGamesPlatform.h"
#include "outside/notifications/LocalNotifications.h"
#include "outside/partners/LocalConsentPlatform.h"
#include "outside/partners/LocalCrashReport.h"
#include "outside/partners/LocalPartners.h"
#include "outside/partners/PartnerRecords.h"
#include "outside/sheet/LocalPages.h"
#include "outside/sheet/PlainSheet.h"
#include "outside/signin/CredentialStore.h"
#include "outside/signin/LocalSignIn.h"

void AddOutsideServices(Scope& scope) {
    const bool offScreen = scope.get<ProgramOptions>().isHidden();
    if (offScreen)
        scope.service<FrameClock, DeviceClock>();
    else
        scope.service<DeviceClock>();
    scope.service<DeviceId>();
    scope.service<DeviceInfo>();
    scope.service<DeviceMeter>();
    scope.service<LocalBackend, IBackendClient>();
    scope.service<LocalRemoteConfig, IRemoteConfigClient>();
    scope.service<LocalNotifications, INotifications>();
    scope.service<PlainSheet>();
    scope.service<LocalPages>();
    scope.service<CredentialStore>();
    scope.service<LocalSignIn, ISocialSignIn>();
    scope.service<LocalOnlineServices, IOnlineServices>();
    scope.service<LocalStore, IBilling>();
    scope.service<LocalWebShop, IWebShop>();
    scope.service<LocalPurchaseAnalytics, IPurchaseAnalytics>();
    scope.service<LocalAdMediation, IAdMediation>();
    scope.service<LocalAnalytics, IAnalytics>();
    scope.service<OutsideFaults>();
    scope.service<PartnerRecords>();
    scope.service<LocalAttribution, IAttribution>();
    scope.service<LocalSecondCollector, ISecondCollector>();
    scope.service<LocalConsentPlatform, IConsentPlatform>();
    scope.service<LocalGamesPlatform, IGamesPlatform>();
    scope.service<MakerServer>();
    scope.service<LocalCrashReport, ICrashReport>();
    scope.get<LocalPages>();  // LocalPages only listens, so nobody else would make it
}
