#pragma once
#include "engine/base/scope.h"
#include "engine/data/json.h"

class IGamesPlatform;

// Reports to the games platform once the player is signed in there; what comes before is lost. The platform's errors
// are logged, so that none breaks off what the player was doing.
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
