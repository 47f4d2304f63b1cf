#include "analytics/AnalyticsInstaller.h"

#include "analytics/SavedTotals.h"
#include "analytics/api/AnalyticsInitialized.h"
#include "analytics/api/FireBaseEvents.h"
#include "analytics/handlers/EconomyEvents.h"
#include "analytics/handlers/LevelEvents.h"
#include "analytics/handlers/MetaEvents.h"
#include "analytics/partners/AdjustEvents.h"

namespace {
struct AnalyticsListening : Living {
    AnalyticsListening() { AnalyticsInitialized::Initialized = true; }
};
}  // namespace

void InstallAnalytics(Scope& scope) {
    scope.eager<FireBaseEvents>();
    scope.eager<AdjustEvents>();
    scope.eager<SavedTotals>();  // comes before the handlers, so that the totals that they report are up to date
    scope.eager<TollmarkAnalyticsService>();
    scope.eager<TollmarkAnalyticsParser>();
    scope.eager<EconomyEvents>();
    scope.eager<LevelEvents>();
    scope.eager<MetaEvents>();
    scope.eager<AnalyticsListening>();
}
