#include "events/lte/leaderboard/LocalLeaderboardService.h"

#include <algorithm>

#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/LeaderboardMessages.h"

ActiveLTEData* LocalLeaderboardService::EventRecord() const {
    return _playerDataService->Section<ActiveLTEData>().get();
}

int LocalLeaderboardService::AssignedIndex() const {
    return EventRecord() ? EventRecord()->LeaderboardProfileIndex : 0;
}

int LocalLeaderboardService::AssignNewRandomLeaderboardProfile(const LocalLeaderboardSettings& settings) {
    if (settings.LeaderboardProfiles.empty()) {
        logError("No Leaderboard Profiles found in LocalLeaderboardSettings");
        return -1;
    }
    const int index = GameRandom->NextInt(int(settings.LeaderboardProfiles.size()));
    ForceAssignLeaderboardProfile(index);
    return index;
}

void LocalLeaderboardService::ForceAssignLeaderboardProfile(int index) {
    if (!EventRecord()) return logInfo("No Active LTE Data found to assign Leaderboard Profile");
    EventRecord()->LeaderboardProfileIndex = index;
    logInfo("New LTE Leaderboard Profile assigned {}", index);
    publish(SaveGameEvent{.ForceSave = true, .Source = "ForceAssignLeaderboardProfile"});
}

const LocalLeaderboardProfileSettings* LocalLeaderboardService::FindAssignedLeaderboardProfile(
    const LocalLeaderboardSettings& settings) const {
    const int index = AssignedIndex();
    if (index < 0 || index >= std::ssize(settings.LeaderboardProfiles)) return nullptr;
    return settings.LeaderboardProfiles[index].get();
}

const LocalLeaderboardProfileSettings& LocalLeaderboardService::GetAssignedLeaderboardProfile(
    const LocalLeaderboardSettings& settings) {
    if (const auto* profile = FindAssignedLeaderboardProfile(settings)) return *profile;
    logInfo("No Leaderboard Profile found for index {}, rerolling new index", AssignedIndex());
    const int index = AssignNewRandomLeaderboardProfile(settings);
    if (index < 0) throw Error("The leaderboard {} has no opponents", settings.name());
    return *settings.LeaderboardProfiles[index];
}

BracketPlayerPosition LocalLeaderboardService::GetRealTimeBracketPlayerPosition(
    const LocalLeaderboardSettings& settings, float progress, double score) {
    return GetAssignedLeaderboardProfile(settings).GetPositionWithScores(std::clamp(progress, 0.f, 1.f), score);
}

BracketPlayerPosition LocalLeaderboardService::UpdateMostRecentBracketPlayerPosition(
    const LocalLeaderboardSettings& settings, float progress, double score) {
    const BracketPlayerPosition place = GetRealTimeBracketPlayerPosition(settings, progress, score);
    _mostRecent = place;
    publish(LeaderboardPlayerBracketUpdatedEvent());
    logInfo(
        "Leaderboard - Most Recent Bracket Player Position updated with position {}, score {}, bracket {}, "
        "scoreToNextBracket {}, progress {}",
        place.position, score, enumName(place.bracketType), place.scoreToNextBracket, progress);
    return place;
}
