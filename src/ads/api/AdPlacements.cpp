#include "ads/api/AdPlacements.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"

std::string AdPlacements::GetPlacementID(const std::string& id) {
    return ServiceUtilities::GetServiceItem<ActiveCampaign>().IsEvent() ? "LTE_" + id : id;
}
