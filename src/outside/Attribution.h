#pragma once
#include <string>

#include "engine/base/callback.h"
#include "engine/data/fields.h"

// Describes how the player found the game, for example through which ad campaign.
struct AdjustAttribution {
    std::string TrackerName, Network, Campaign, Adgroup, Creative;
};

struct AttributionConfig {
    std::string AppToken;
    bool IsProduction = true;
    Callback<const AdjustAttribution&> OnAttributionChanged;
};

struct AttributedAdRevenue {
    std::string Source;
    double Revenue = 0;
    std::string Currency, Network, Unit, Placement;
    FIELDS(Source, Revenue, Currency, Network, Unit, Placement)
};

// The attribution service. Reports how the player found the game, and tracks in-game events and ad revenue. Any call
// may throw.
class IAttribution {
public:
    bool ArePartnersLaunched = false;

    virtual void Start(AttributionConfig config) = 0;
    virtual void RequestDeviceId(Callback<const std::string&> answer) = 0;  // the ID may be empty at first
    // Sets a parameter that is sent with all later events.
    virtual void SetGlobalParameter(const std::string& name, const std::string& value) = 0;
    virtual void TrackEvent(const std::string& token) = 0;
    virtual void TrackAdRevenue(const AttributedAdRevenue& revenue) = 0;

protected:
    ~IAttribution() = default;
};
