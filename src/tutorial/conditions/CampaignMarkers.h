#pragma once
#include "core/config/ActiveCampaign.h"
#include "tutorial/conditions/FTUECondition.h"

// Only a section with this in its chain runs inside an event.
class FTUECondition_AllowInLTE : public FTUECondition {
public:
    bool HaveConditionsBeenMet() override { return true; }

protected:
    std::string Failure() override { return "Failed: N/A"; }
};

// One with this never runs in the main campaign. The answer is the same throughout a level.
class FTUECondition_OnlyInLTE : public FTUECondition {
public:
    bool HaveConditionsBeenMet() override { return _activeCampaign->IsEvent(); }

protected:
    std::string Failure() override { return "Failed: N/A"; }

    FromLevel<ActiveCampaign> _activeCampaign;
};
