#pragma once
#include "engine/base/living.h"
#include "events/api/ILTEService.h"

// Runs the limited-time event. There are none yet.
class LTEService : public Living, public ILTEService {
public:
    std::string GetActiveLTEID() const override { return {}; }
    float GetLTETimeInSeconds() const override { return 0; }
    LTEStates LTEState() const override { return LTEStates::NoMoreEvents; }
    LTECalendarEntry GetActiveLTECalendar() const override { return {}; }
    const LTESettings* GetLTESettings(std::string_view) const override { return nullptr; }
    bool IsLTEInProgress() const override { return false; }
    int GetFlagAlreadyCollected() const override { return 0; }
    int GetTotalFlagInCampaign() const override { return 0; }
    void ForceRefreshLeaderboard() override {}
    void GrantAllLTEFlagRewards() {}  // what the player earned in an event and has not claimed
};
