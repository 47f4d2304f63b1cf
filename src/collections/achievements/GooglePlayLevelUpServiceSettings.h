#pragma once
#include "engine/data/content.h"

// What an achievement counts. The first four count what happens while the player is signed in; the others what is in
// the save.
ENUM(AchievementKinds, CreateDavuridu, MergeDavuridus, DestroyObstacles, UseDareDiris, CompleteTowns, UniqueCards,
     UnlockMetaWumbles, UnlockVudOdudalets)
ENUM(StatEventKinds, ChestsCollected, WumbleCreated, WumbleMerged, LevelComplete, ObstacleDestroyed)

struct LevelUpAchievement {
    AchievementKinds kind{};
    std::string achievementID;
    int stepCount = 1;
    std::string title;  // the key of a text
    FIELDS(kind, achievementID, stepCount, title)

    std::string ToString() const;  // "Destroy 50 Obstacles (its_id)"
};

// How the achievements of a kind are presented.
struct AchievementLook {
    AchievementKinds kind{};
    std::string icon;
    std::string description;  // the key of a text that is given the steps
    FIELDS(kind, icon, description)
};

// What the games platform is told. A global setting.
struct GooglePlayLevelUpServiceSettings : AssetObject {
    std::vector<LevelUpAchievement> achievements;
    std::vector<AchievementLook> looks;
    std::vector<StatEventKinds> statEvents;

    const LevelUpAchievement* Find(std::string_view achievementID) const;  // null for an unknown one
    AchievementLook LookOf(AchievementKinds kind) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
