#include "analytics/AnalyticsInstaller.h"

#include "analytics/StageStatisticsTracker.h"
#include "analytics/api/AnalyticsInitialized.h"
#include "analytics/api/FireBaseEvents.h"
#include "analytics/handlers/EconomyAnalyticsReporter.h"
#include "analytics/handlers/GeneralAnalyticsReporter.h"
#include "analytics/handlers/LevelAnalyticsReporter.h"
#include "analytics/partners/AdjustEvents.h"

namespace {
struct AnalyticsListening : LivingObject {
    AnalyticsListening() { AnalyticsInitialized::Initialized = true; }
};
}  // namespace

void InstallAnalytics(Scope& scope) {
    scope.eager<FireBaseEvents>();
    scope.eager<AdjustEvents>();
    // StageStatisticsTracker is registered before the reporters, so that its totals are up to date when they handle the
    // same message.
    scope.eager<StageStatisticsTracker>();
    scope.eager<TollmarkAnalyticsService>();
    scope.eager<TollmarkAnalyticsParser>();
    scope.eager<EconomyAnalyticsReporter>();
    scope.eager<LevelAnalyticsReporter>();
    scope.eager<GeneralAnalyticsReporter>();
    scope.eager<AnalyticsListening>();
}
