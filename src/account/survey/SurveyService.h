#pragma once
#include "engine/base/scope.h"
#include "engine/data/content.h"

class IPlayerDataService;
class PlayerLevels;

struct SurveySettings : AssetObject {
    bool SurveyEnabled = true;
    int StageRequirement = 5;  // the level from which it is offered, counted from 1
    double GemsToReward = 500;
    std::string BaseURL;
    std::string SurveyVersion = "1";  // a new one is offered to everybody again
};

// Knows whether the player is to be asked to take the survey.
class SurveyService : public Living {
public:
    bool CanDoSurvey() const;
    void NoteCompleted();

    Asset<SurveySettings> Settings{"settings/account/Survey"};

private:
    std::string& CompletedSurveyID() const;

    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerLevels> _playerLevels;
};
