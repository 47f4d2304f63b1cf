#pragma once
#include "engine/data/content.h"
#include "outside/ConsentPlatform.h"
#include "outside/PurchaseAnalytics.h"

ENUM(LaunchStep, DebugUser, Att, Adjust, Firebase, Analytics, UpdateIds, MaxSdk, Qonversion, Facebook, Cmp)
ENUM(LaunchEnvironment, Development, Production)

// These structs hold the game's keys for third-party services. The keys must never be logged.
struct StoredAdjustConfig : AssetObject {
    std::string AppToken;
    bool AutoStart = false;  // the service starts automatically, so the launcher must not start it
};
struct StoredMaxSdkConfig : AssetObject {
    std::string SdkKey;
};
struct StoredQonversionConfig : AssetObject {
    std::string ProjectKey;
    enum LaunchMode LaunchMode {};
    bool KidsModeDefault = false;
};

// Configures which third-party services are started, in which order, and how.
struct LaunchSettings : AssetObject {
    static constexpr const char* Address = "settings/analytics/Launch";
    using enum LaunchStep;

    std::vector<LaunchStep> stepOrder{DebugUser, Att,       Cmp,    Adjust,     Firebase,
                                      Analytics, UpdateIds, MaxSdk, Qonversion, Facebook};
    bool launchOnStart = false;
    bool crashlyticsReportUncaughtExceptionsAsFatal = true;
    bool sendMaxRevenueEventsToFirebaseAnalytics = true;
    float secondsBeforeIdUpdatesTimeout = 10;  // timeout when waiting for a service; 0 means no timeout
    std::string debugIdConfigLocation = "https://tollmark.example/Config/debugIDs.json";
    Asset<StoredAdjustConfig> adjustConfig;
    Asset<StoredMaxSdkConfig> maxConfig;
    Asset<StoredQonversionConfig> qonversionConfig;
    CmpDebugSettings _cmpDebugSettings;
};
