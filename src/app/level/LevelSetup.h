#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class AddressableGroupDownloader;
class AudioService;
class CampaignProgress;
class CohortingService;
class ConfigService;
class IncomeGeneratorFactory;
class IPlayerDataService;
class LevelBuilder;
class LevelStartRewardGranter;
class SpawnerController;
class TimeService;
struct CampaignData;
struct LevelLayout;
struct LevelLayoutSet;

// Chooses the level that the player has reached, builds it, and loads what the save holds of it.
class LevelSetup : public LivingObject {
public:
    struct Entry {
        const LevelLayout& level;
        bool isFirst;         // the player has not been in this level before
        bool followsAnother;  // the player comes from a level that was completed
    };

    Task<> LoadContent();
    Entry BuildLevel();

private:
    LevelLayout& ChooseLevel(const LevelLayoutSet& levels);
    void EnterForTheFirstTime(const LevelLayout& layout);
    CampaignData& Campaign();

    Inject<ActiveCampaign> _activeCampaign;
    Inject<AddressableGroupDownloader> _groupDownloader;
    Inject<AudioService> _audioService;
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<IncomeGeneratorFactory> _incomeGenerators;
    Inject<IPlayerDataService> _playerDataService;
    Inject<LevelBuilder> _levelBuilder;
    Inject<LevelStartRewardGranter> _startRewardGranter;
    Inject<CampaignProgress> _campaignProgress;
    Inject<SpawnerController> _launcher;
    Inject<TimeService> _timeService;
};
