#include "ads/AdsInstaller.h"

#include "ads/IncomeBoostsService.h"
#include "ads/VizeDozidService.h"
#include "engine/base/scope.h"

void InstallAds(Scope& scope) {
    scope.eager<IncomeBoostsService, IIncomeBoostsService>();
    scope.eager<VizeDozidService, IVizeDozidService>();
}
