#include "level/ui/GateTexts.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "level/gates/GateController.h"
#include "ui/settings/UICurrencySettings.h"

static LocStruct FlagsText(const GateNeed& need) {
    const auto& looks = ServiceUtilities::GetServiceItem<ConfigService>().NeedDynamicConfig<UICurrencySettings>();
    return {LocID("EndLevel_Flags"),
            {std::to_string(need.FlagsFound), std::to_string(need.FlagsNeeded),
             format("<sprite name={}>", looks.GetCurrency(CurrencyTypes::Flag).CurrencyTextAtlasName)}};
}

LocStruct TextOf(const GateNeed& need) {
    const bool isInEvent = ServiceUtilities::GetServiceItem<ActiveCampaign>().IsEvent();
    switch (need.What) {
        case GateNeed::Nothing: return {};
        case GateNeed::ToBeDugOut: return LocID("Gate_Blocked");
        case GateNeed::Buildings: return LocID("Gate_BuildingsMissing");
        case GateNeed::Flags: return FlagsText(need);
        case GateNeed::NextLevel: return LocID(isInEvent ? "Gate_EventDone" : "Gate_ComingSoon");
    }
    return {};
}
