#pragma once
#include "engine/base/task.h"
#include "engine/data/json.h"

struct PlatformAchievement {
    std::string Id;
    std::string Title, Description;  // localisation keys; "[0]" in the description is replaced by the number of steps
    int TotalSteps = 1;
    int CurrentSteps = 0;  // stays 0 unless the achievement is incremental
    bool IsUnlocked = false;

    bool IsIncremental() const { return TotalSteps > 1; }
};

// The games platform, which stores the achievements and statistics of the signed-in player. Progress never decreases.
// Any call may throw.
class IGamesPlatform {
public:
    Event<const PlatformAchievement&> OnUnlocked;

    // Defines the achievements. On a real platform, the game's operators do this.
    virtual void Register(std::vector<PlatformAchievement> achievements) = 0;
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
