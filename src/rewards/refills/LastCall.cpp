#include "rewards/refills/LastCall.h"

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/PlayerLevels.h"
#include "rewards/refills/StoreSettings.h"

bool LastCall::IsOver() const {
    if (!_activeCampaign->IsEvent()) return false;
    const int minutes = _configService->NeedDynamicConfig<StoreSettings>().LeastMinutesOfUse;
    return _playerLevels->IsEventOver(TimeSpan::FromMinutes(minutes));
}
