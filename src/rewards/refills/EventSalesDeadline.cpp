#include "rewards/refills/EventSalesDeadline.h"

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "rewards/refills/StoreSettings.h"

bool EventSalesDeadline::HasPassed() const {
    if (!_activeCampaign->IsEvent()) return false;
    const int minutes = _configService->NeedDynamicConfig<StoreSettings>().LeastMinutesOfUse;
    return _campaignProgress->IsEventOver(TimeSpan::FromMinutes(minutes));
}
