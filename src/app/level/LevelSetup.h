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

// Chooses the player's current level, builds it and loads its saved state.
class LevelSetup : public LivingObject {
public:
    struct Entry {
        const LevelLayout& level;
        bool isFirst;         // whether the player enters this level for the first time
        bool followsAnother;  // whether the player comes from a completed level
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
