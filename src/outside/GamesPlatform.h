#pragma once
#include "engine/base/task.h"
#include "engine/data/json.h"

struct PlatformAchievement {
    std::string Id;
    std::string Title, Description;  // keys of texts; "[0]" in the description is the number of steps
    int TotalSteps = 1;
    int CurrentSteps = 0;  // stays 0 unless the achievement is incremental
    bool IsUnlocked = false;

    bool IsIncremental() const { return TotalSteps > 1; }
};

// Keeps the achievements and statistics of a player who is signed in to it. Progress never falls. Any call may throw.
class IGamesPlatform {
public:
    Event<const PlatformAchievement&> OnUnlocked;

    virtual void Register(std::vector<PlatformAchievement> achievements) = 0;  // normally done by the operator
    virtual bool IsAuthenticated() const = 0;
    virtual Task<std::vector<PlatformAchievement>> LoadAchievements() = 0;
    virtual void ShowAchievementsUI() = 0;

    virtual void ReportProgress(const std::string& id, double percent) = 0;
    virtual void SetStepsAtLeast(const std::string& id, int steps) = 0;
    virtual void IncrementAchievement(const std::string& id, int steps) = 0;

    virtual void RecordEvent(const std::string& name, Json properties) = 0;
    virtual void RequestEventsUpload() = 0;

protected:
    ~IGamesPlatform() = default;
};
