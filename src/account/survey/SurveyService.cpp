#include "account/survey/SurveyService.h"

#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AnalyticsSaveData.h"

CONTENT(SurveySettings, SurveyEnabled, StageRequirement, GemsToReward, BaseURL, SurveyVersion)

bool SurveyService::CanDoSurvey() const {
    return Settings->SurveyEnabled && !Settings->SurveyVersion.empty() && _playerDataService->GetSaveData() &&
           _campaignProgress->MainGameRewardProgressionLevel() + 1 >= Settings->StageRequirement &&
           CompletedSurveyID() != Settings->SurveyVersion;
}

void SurveyService::NoteCompleted() { CompletedSurveyID() = Settings->SurveyVersion; }

std::string& SurveyService::CompletedSurveyID() const {
    return _playerDataService->MainSection<AnalyticsSaveDataStruct>()->SurveyTracking.CompletedSurveyID;
}
