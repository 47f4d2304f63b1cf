#include <algorithm>

#include "collections/achievements/GooglePlayLevelUpService.h"
#include "debug/console/BaseDebugOptions.h"
#include "engine/base/log.h"
#include "localisation/LocManager.h"
#include "outside/GamesPlatform.h"

class AchievementDebugs : public BaseDebugOptions {
public:
    AchievementDebugs();

private:
    Task<> FetchAchievements();
    std::vector<LevelUpAchievement> ByLabel() const;
    static std::string LabelOf(const LevelUpAchievement& each) {
        return format("{} {}", enumName(each.kind), each.stepCount);
    }
    int Progress();
    void SetProgress(int steps);

    Inject<GooglePlayLevelUpService> _service;
    Inject<IGamesPlatform> _platform;
    ListCursor<LevelUpAchievement> _achievements{[this] { return ByLabel(); }, LabelOf};
};
DEBUG_PAGE(AchievementDebugs, Application)

AchievementDebugs::AchievementDebugs() {
    category("Achievements");
    button("OpenAchievementsUI", [this] { _platform->ShowAchievementsUI(); });
    button("FetchAchievements", &AchievementDebugs::FetchAchievements);
    stepper(
        "SelectedAchievement", [this] { return _achievements.SelectedName(); },
        [this](int direction) { _achievements.Step(direction); });
    field("AchievementProgress", &AchievementDebugs::Progress, &AchievementDebugs::SetProgress);
}

std::vector<LevelUpAchievement> AchievementDebugs::ByLabel() const {
    std::vector<LevelUpAchievement> all = _service->Settings().achievements;
    std::ranges::sort(all, {}, [](const auto& each) { return std::pair(enumName(each.kind), each.stepCount); });
    return all;
}

int AchievementDebugs::Progress() {
    const auto selected = _achievements.Selected();
    return selected ? _service->CurrentStep(*selected) : 0;
}

void AchievementDebugs::SetProgress(int steps) {
    const auto selected = _achievements.Selected();
    if (!selected) return;
    _service->CurrentStep(*selected) = steps;
    _platform->SetStepsAtLeast(selected->achievementID, steps);
}

Task<> AchievementDebugs::FetchAchievements() {
    if (!_platform->IsAuthenticated()) co_return logWarning("[AchievementDebugs] Nobody is signed in");
    const std::vector<PlatformAchievement> loaded = co_await _platform->LoadAchievements();
    std::string lines;
    for (const PlatformAchievement& each : loaded) {
        const LevelUpAchievement* configured = _service->Settings().Find(each.Id);
        if (!configured) continue;
        _service->Validate(*configured, each);
        lines += format("{}: {} - {} ({}/{})\n", each.Id, LocManager::GetTextViaLocHashID({LocID(each.Title)}),
                        LocManager::GetTextViaLocHashID({LocID(each.Description), {std::to_string(each.TotalSteps)}}),
                        each.CurrentSteps, each.TotalSteps);
    }
    logError("Loaded {} achievements!\n{}", loaded.size(), lines);
}
