#pragma once
#include <string>

#include "core/types/EventTypes.h"

struct LTESettings;

// The limited-time event that is running, or comes next.
class ILTEService {
public:
    virtual LTEStates LTEState() const = 0;
    virtual float GetLTETimeInSeconds() const = 0;   // until that state ends; 0 when no more events come
    virtual std::string GetActiveLTEID() const = 0;  // empty when there is none
    virtual const LTESettings* GetLTESettings(std::string_view id) const = 0;  // null for an unknown one
    virtual int GetTotalFlagInCampaign() const = 0;
    virtual void ForceRefreshLeaderboard() = 0;

protected:
    ~ILTEService() = default;
};
