#pragma once
#include "engine/base/scope.h"
#include "engine/data/json.h"

class IGamesPlatform;

// Sends achievements and stat events to the games platform. Anything sent before the player has signed in is dropped.
// Platform errors are logged, so that they cannot interrupt the game.
class PlayGamesLevelUpBackend {
public:
    void SetReady();
    void SetAchievement(const std::string& achievementID, int value, int requiredValue);
    void IncrementAchievement(const std::string& achievementID, int incrementCount);
    void SetStatEvent(const char* id, std::initializer_list<std::pair<const char*, Json>> parameters);

private:
    template <class Report>
    void Send(const char* what, Report report);

    Inject<IGamesPlatform> _platform;
    bool _isReady = false;
};
