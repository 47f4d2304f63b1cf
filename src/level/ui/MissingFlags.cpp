#include "level/ui/MissingFlags.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/util/Numbers.h"
#include "events/api/ILTEFlags.h"
#include "ui/settings/UICurrencySettings.h"

std::optional<LocStruct> MissingFlags() {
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
