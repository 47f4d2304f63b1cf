#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class AddressableGroups;
class AudioService;
class CohortingService;
class ConfigService;
class IncomeGeneratorFactory;
class IPlayerDataService;
class LevelBuilder;
class LevelStartRewards;
class PlayerLevels;
class SpawnerController;
class TimeService;
struct CampaignData;
struct LevelLayout;
struct LevelLayoutSet;

// Chooses the level that the player has reached, builds it, and loads what the save holds of it.
class LevelSetup : public Living {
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
    Inject<AddressableGroups> _addressableGroups;
    Inject<AudioService> _audioService;
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<IncomeGeneratorFactory> _incomeGenerators;
    Inject<IPlayerDataService> _playerDataService;
    Inject<LevelBuilder> _levelBuilder;
    Inject<LevelStartRewards> _startRewards;
    Inject<PlayerLevels> _playerLevels;
    Inject<SpawnerController> _launcher;
    Inject<TimeService> _timeService;
};
