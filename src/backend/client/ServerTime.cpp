#include "backend/client/ServerTime.h"

#include "backend/client/ServerService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/application/ServiceUtilities.h"
#include "core/time/ITimeService.h"

DateTime ServerTimeNow() {
    const auto* backend = ServiceUtilities::TryGetServiceItem<TollmarkPlayfabService>();
    if (!backend || backend->IsInitialized) return ServerService::Server().ServerTimeUTCNow();
    return ServiceUtilities::GetServiceItem<ITimeService>().Now();
}
