#pragma once
#include "engine/data/content.h"

// What an achievement counts. The first four count events while the player is signed in. The others are calculated from
// the save.
ENUM(AchievementKinds, CreateDavuridu, MergeDavuridus, DestroyObstacles, UseDareDiris, CompleteTowns, UniqueCards,
     UnlockMetaWumbles, UnlockVudOdudalets)
ENUM(StatEventKinds, ChestsCollected, WumbleCreated, WumbleMerged, LevelComplete, ObstacleDestroyed)

struct LevelUpAchievement {
    AchievementKinds kind{};
    std::string achievementID;
    int stepCount = 1;
    std::string title;  // localisation key
    FIELDS(kind, achievementID, stepCount, title)

    std::string ToString() const;  // such as "Destroy 50 Obstacles (its_id)"
};

// The icon and description that all achievements of one kind share.
struct AchievementLook {
    AchievementKinds kind{};
    std::string icon;
    std::string description;  // localisation key; the text has a placeholder for the number of steps
    FIELDS(kind, icon, description)
};

// The achievements and stat events that are reported to the games platform. They are the same for all campaigns.
struct GooglePlayLevelUpServiceSettings : AssetObject {
    std::vector<LevelUpAchievement> achievements;
    std::vector<AchievementLook> looks;
    std::vector<StatEventKinds> statEvents;

    const LevelUpAchievement* Find(std::string_view achievementID) const;  // returns null for an unknown id
    AchievementLook LookOf(AchievementKinds kind) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
