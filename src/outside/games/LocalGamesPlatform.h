#pragma once
#include <map>

#include "engine/base/scope.h"
#include "engine/data/fields.h"
#include "outside/GamesPlatform.h"

class ISocialSignIn;
class MockPlatformDialog;
class SimulatedFaults;
struct ProgramOptions;

// The progress of one account on the games platform.
struct GamesAccountProgress {
    struct Stat {
        int Count = 0;
        Json Latest;
        FIELDS(Count, Latest)
    };
    std::map<std::string, int> Steps;  // completed steps, by achievement ID
    std::map<std::string, Stat> Stats;
    FIELDS(Steps, Stats)
};

// Stands in for the games platform. All accounts are stored in one file in the data folder, which is kept when the save
// is deleted. Unlocked achievements are saved immediately, other progress after a delay or when the program pauses or
// ends. In SimulatedFaults, all functions that report progress share the operation name "ReportProgress".
class LocalGamesPlatform : public LivingObject, public IGamesPlatform {
public:
    static constexpr const char* File = "/games.json";

    LocalGamesPlatform();

    void Register(std::vector<PlatformAchievement> achievements) override { _registered = std::move(achievements); }
    bool IsAuthenticated() const override;
    Task<std::vector<PlatformAchievement>> LoadAchievements() override;
    void ShowAchievementsUI() override { run(ShowList()); }
    void ReportProgress(const std::string& id, double percent) override;
    void SetStepsAtLeast(const std::string& id, int steps) override;
    void IncrementAchievement(const std::string& id, int steps) override;
    void RecordEvent(const std::string& name, Json properties) override;
    void RequestEventsUpload() override { WriteSoon(); }

    GamesAccountProgress* Account();  // the signed-in account's progress, or null

private:
    PlatformAchievement WithProgress(PlatformAchievement achievement);
    Task<> ShowList();
    void WriteSoon();
    Task<> WriteAfter(double seconds);
    void Write();

    Inject<ISocialSignIn> _signIn;
    Inject<SimulatedFaults> _faults;
    Inject<MockPlatformDialog> _dialog;
    Inject<ProgramOptions> _options;
    std::vector<PlatformAchievement> _registered;
    std::map<std::string, GamesAccountProgress> _accounts;
    Task<> _writing;
};
