#include "app/level/LevelSetup.h"

#include "analytics/api/FireBaseEvents.h"
#include "app/level/LevelStartRewardGranter.h"
#include "backend/cohorting/CohortingService.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/RaceSaveData.h"
#include "core/time/TimeService.h"
#include "level/api/LevelLayoutSet.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/launcher/SpawnerController.h"
#include "level/layout/LevelBuilder.h"
#include "level/layout/LevelLayout.h"
#include "presentation/assets/AddressableGroupDownloader.h"
#include "presentation/audio/AudioService.h"
#include "presentation/audio/CampaignAudioSettings.h"
#include "presentation/visuals/LevelThemeVisuals.h"

CampaignData& LevelSetup::Campaign() { return *_playerDataService->Section<CampaignData>(); }

// Loads the current campaign's content group and, for an event, its sound banks.
Task<> LevelSetup::LoadContent() {
    const std::string campaign = _activeCampaign->Id();
    if (_activeCampaign->IsEvent()) {
        if (const auto* audio = _configService->GetDynamicConfig<CampaignAudioSettings>(campaign))
            co_await _audioService->ManualStart(audio->AddressableGroup, audio->AddressableLabel,
                                                audio->RequiresDownload);
    }
    run(_groupDownloader->DownloadAddressableGroup(campaign));
    LoadingTimeTracking::AddLoadingTime("Download content");
    co_await until([&] { return _groupDownloader->HasAddressableGroupLoaded(campaign); });
    LoadingTimeTracking::AddLoadingTime("Content downloaded");
    _configService->PreLoadDynamicConfigs();
}

LevelSetup::Entry LevelSetup::BuildLevel() {
    const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
    const bool followsAnother = Campaign().CurrentLevelState->LevelCompleted;
    LevelLayout& layout = ChooseLevel(levels);
    const int levelIndex = levels.GetLevelIndexForId(layout.Id());
    const bool isFirst = _campaignProgress->SetLevelId(layout.Id(), levelIndex);
    FireBaseEvents::LogBreadCrumb("Custom: Enter_Town_" + layout.Id());
    _cohortingService->UpdatePlayerCohort();
    LoadingTimeTracking::AddLoadingTime("BuildLevel");
    _levelBuilder->BuildLevel(layout, *levels.VisualLayout);
    LoadingTimeTracking::AddLoadingTime("LoadLevelData");
    if (isFirst) Campaign().CurrentLevelState->CoOpRaceSaveData = Saved<CoOpRaceSaveData>(new CoOpRaceSaveData);
    _playerDataService->LoadLevelData();
    if (isFirst) EnterForTheFirstTime(layout);
    return {layout, isFirst, followsAnother};
}

// Returns the saved level. If it is completed and not the campaign's last, returns the next one.
LevelLayout& LevelSetup::ChooseLevel(const LevelLayoutSet& levels) {
    CampaignData& campaign = Campaign();
    std::string& saved = campaign.CurrentMainLevelId;
    LevelLayout& level = levels.GetSavedLevel(saved);
    if (saved.empty()) return level;
    const bool isKnown = level.Id() == saved || level.ReplacementLevelID == saved;
    if (!isKnown) {
        _playerDataService->KeepCopyOfSave("unknown-level");  // in case another build knows the saved level
        return level;
    }
    saved = level.Id();
    return campaign.CurrentLevelState->LevelCompleted ? levels.GetSavedLevel(levels.GetNextLevelId(saved)) : level;
}

// Simulates the starter building and the launcher for the time since the player was last seen, and grants the starting
// bonus.
void LevelSetup::EnterForTheFirstTime(const LevelLayout& layout) {
    _playerDataService->Section<AnalyticsSaveDataStruct>()->AnalyticsTrackForStage = {};
    DateTime& lastMoment = Campaign().LastSavedTime;
    const DateTime now = _timeService->Now();
    if (!lastMoment.Ticks() || lastMoment > now) lastMoment = now;  // a new campaign, or the clock was set back
    const TimeSpan away = now - lastMoment;
    _incomeGenerators->StarterBuilding()->Cycles.Skip(away.Ticks);
    _launcher->TimeSkip(away.TotalSeconds());
    _startRewardGranter->GrantStartingBonus(layout.StartingBonusSecondsOfGold);
}
