#include "analytics/launch/LaunchSettings.h"

CONTENT(StoredAdjustConfig, AppToken, AutoStart)
CONTENT(StoredMaxSdkConfig, SdkKey)
CONTENT(StoredQonversionConfig, ProjectKey, LaunchMode, KidsModeDefault)
CONTENT(LaunchSettings, stepOrder, launchOnStart, crashlyticsReportUncaughtExceptionsAsFatal,
        sendMaxRevenueEventsToFirebaseAnalytics, secondsBeforeIdUpdatesTimeout, debugIdConfigLocation, adjustConfig,
        maxConfig, qonversionConfig, _cmpDebugSettings)
