#pragma once
#include <map>

#include "engine/base/scope.h"
#include "engine/data/content.h"

class IAttribution;
struct AdInfo;

// The attribution service's tokens for this game's events.
struct AdjustEventTokens : AssetObject {
    std::map<int, std::string> MainCampaignCompletedIDs;  // token by stage number, starting at 1; some stages have none
    std::string LTEStarted, LTEClaimed, GenericUpdate;
};

// Reports the player's progress and ad revenue to the attribution service.
class AdjustEvents : public LivingObject {
public:
    AdjustEvents();

    void AdjustStageCompletedEvent(int stage);
    void AdjustEvent(const std::string& token);
    void AdjustTrackAdRevenue(const AdInfo& ad);

private:
    Asset<AdjustEventTokens> _tokens{"settings/analytics/AttributionEvents"};
    Inject<IAttribution> _attribution;
};
