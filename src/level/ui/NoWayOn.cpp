#include "level/ui/NoWayOn.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/PlayerLevels.h"
#include "core/util/Numbers.h"
#include "events/api/ILTEFlags.h"
#include "level/api/LevelLayoutSet.h"
#include "ui/settings/UICurrencySettings.h"

static std::optional<LocStruct> MissingFlags() {
    const auto* flags = ServiceUtilities::TryGetServiceItem<ILTEFlags>();
    if (!flags || !ServiceUtilities::GetServiceItem<ActiveCampaign>().IsEvent()) return {};
    const int held =
        Truncate<int>(ServiceUtilities::GetServiceItem<PlayerCurrencies>().GetCurrency(CurrencyTypes::Flag));
    const int needed = flags->GetTotalFlagInLevel() + flags->GetTotalFlagsInPreviousLevels();
    if (held >= needed) return {};
    const auto& looks = ServiceUtilities::GetServiceItem<ConfigService>().NeedDynamicConfig<UICurrencySettings>();
    return LocStruct(LocID("EndLevel_Flags"),
                     {std::to_string(held), std::to_string(needed),
                      format("<sprite name={}>", looks.GetCurrency(CurrencyTypes::Flag).CurrencyTextAtlasName)});
}

bool IsLastLevel() {
    const auto& levels = ServiceUtilities::GetServiceItem<ConfigService>().NeedDynamicConfig<LevelLayoutSet>();
    return levels.IsLastLevel(ServiceUtilities::GetServiceItem<PlayerLevels>().CurrentMainLevelId());
}

std::optional<LocStruct> NoWayOn() {
    if (auto flags = MissingFlags()) return flags;
    if (!IsLastLevel()) return {};
    return LocID(ServiceUtilities::GetServiceItem<ActiveCampaign>().IsEvent() ? "Gate_EventDone" : "Gate_ComingSoon");
}
