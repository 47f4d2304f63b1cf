#include "collections/achievements/GooglePlayLevelUpServiceSettings.h"

#include <algorithm>

#include "engine/base/format.h"

CONTENT(GooglePlayLevelUpServiceSettings, achievements, looks, statEvents)

std::string LevelUpAchievement::ToString() const {
    constexpr std::pair<const char*, const char*> words[] = {{"Create", "Davuridus"},
                                                             {"Merge", "Davuridus"},
                                                             {"Destroy", "Obstacles"},
                                                             {"Use", "DareDiris"},
                                                             {"Complete", "Main Campaign Towns"},
                                                             {"Collect", "Unique Cards"},
                                                             {"Unlock", "Meta Davuridus"},
                                                             {"Unlock", "Pet Davuridus"}};
    const auto& [verb, things] = words[int(kind)];
    return format("{} {} {} ({})", verb, stepCount, things, achievementID);
}

const LevelUpAchievement* GooglePlayLevelUpServiceSettings::Find(std::string_view achievementID) const {
    const auto found = std::ranges::find(achievements, achievementID, &LevelUpAchievement::achievementID);
    return found == achievements.end() ? nullptr : &*found;
}

AchievementLook GooglePlayLevelUpServiceSettings::LookOf(AchievementKinds kind) const {
    const auto found = std::ranges::find(looks, kind, &AchievementLook::kind);
    return found == looks.end() ? AchievementLook() : *found;
}

void GooglePlayLevelUpServiceSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const LevelUpAchievement& each : achievements) {
        if (Find(each.achievementID) != &each) reader.error(json, each.ToString() + " needs an id of its own");
        if (each.stepCount < 1) reader.error(json, each.ToString() + " needs a step at least");
        if (LookOf(each.kind).icon.empty()) reader.error(json, each.ToString() + " needs a look for its kind");
    }
}
