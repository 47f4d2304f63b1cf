#pragma once
#include "engine/data/content.h"

// What an achievement counts. The first four count what happens while the player is signed in; the others count what
// is in the save.
ENUM(AchievementKinds, CreateDavuridu, MergeDavuridus, DestroyObstacles, UseDareDiris, CompleteTowns, UniqueCards,
     UnlockMetaWumbles, UnlockVudOdudalets)
ENUM(StatEventKinds, ChestsCollected, WumbleCreated, WumbleMerged, LevelComplete, ObstacleDestroyed)

struct LevelUpAchievement {
    AchievementKinds kind{};
    std::string achievementID;
    int stepCount = 1;
    std::string title;  // the key of a text
    FIELDS(kind, achievementID, stepCount, title)

    std::string ToString() const;  // such as "Destroy 50 Obstacles (its_id)"
};

// How the achievements of a kind are presented.
struct AchievementLook {
    AchievementKinds kind{};
    std::string icon;
    std::string description;  // the key of a text with a place for the number of steps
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
