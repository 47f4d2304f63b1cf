#include "collections/achievements/PlayGamesLevelUpBackend.h"

#include "engine/base/attempt.h"
#include "engine/base/log.h"
#include "outside/GamesPlatform.h"

void PlayGamesLevelUpBackend::SetReady() {
    _isReady = true;
    logInfo("[PlayGamesLevelUpBackend] Ready");
}

template <class Report>
void PlayGamesLevelUpBackend::Send(const char* what, Report report) {
    if (!_isReady) return logInfo("[PlayGamesLevelUpBackend] Not authenticated for {}!", what);
    attempt(report);
}

void PlayGamesLevelUpBackend::SetAchievement(const std::string& achievementID, int value, int requiredValue) {
    Send("achievements", [&] {
        if (value < 1) return;
        logInfo("[PlayGamesLevelUpBackend] Achievement updated {} = {}", achievementID, value);
        if (requiredValue == 1)
            _platform->ReportProgress(achievementID, 100);
        else
            _platform->SetStepsAtLeast(achievementID, value);
    });
}

void PlayGamesLevelUpBackend::IncrementAchievement(const std::string& achievementID, int incrementCount) {
    Send("achievements", [&] {
        logInfo("[PlayGamesLevelUpBackend] Achievement incremented {} + {}", achievementID, incrementCount);
        _platform->IncrementAchievement(achievementID, incrementCount);
    });
}

void PlayGamesLevelUpBackend::SetStatEvent(const char* id,
                                           std::initializer_list<std::pair<const char*, Json>> parameters) {
    Send("stats", [&] {
        Json properties = Json::object();
        for (const auto& [name, value] : parameters) properties.set(name, value);
        logInfo("[PlayGamesLevelUpBackend] Stat Updated {}\n{}", id, properties.write());
        _platform->RecordEvent(id, std::move(properties));
        _platform->RequestEventsUpload();
    });
}
