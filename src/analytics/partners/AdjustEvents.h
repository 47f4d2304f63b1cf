#pragma once
#include <map>

#include "engine/base/scope.h"
#include "engine/data/content.h"

class IAttribution;
struct AdInfo;

// The tokens by which the attribution service knows the events of this game.
struct AdjustEventTokens : AssetObject {
    std::map<int, std::string> MainCampaignCompletedIDs;  // the tokens by stage, from 1; some stages have none
    std::string LTEStarted, LTEClaimed, GenericUpdate;
};

// Tells the attribution service how far its players get, and what their advertisements earn.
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
