#pragma once
#include "engine/base/scope.h"
#include "engine/data/content.h"

class CampaignProgress;
class IPlayerDataService;

struct SurveySettings : AssetObject {
    bool SurveyEnabled = true;
    int StageRequirement = 5;  // the first level with the survey, counted from 1
    double GemsToReward = 500;
    std::string BaseURL;
    std::string SurveyVersion = "1";  // a new version is also offered to players who took an older one
};

// Decides whether to offer the survey to the player, and records that it was taken.
class SurveyService : public LivingObject {
public:
    bool CanDoSurvey() const;
    void NoteCompleted();

    Asset<SurveySettings> Settings{"settings/account/Survey"};

private:
    std::string& CompletedSurveyID() const;

    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
};
