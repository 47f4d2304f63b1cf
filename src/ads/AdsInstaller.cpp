#include "ads/AdsInstaller.h"

#include "ads/boosts/IncomeBoostsService.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "engine/base/scope.h"

void InstallAds(Scope& scope) {
    scope.eager<IncomeBoostsService, IIncomeBoostsService>();
    scope.eager<VizeDozidService, IVizeDozidService>();
}
