/*
 * Sets up the reward services for tests in two stages. The constructor puts the settings and the
 * save into the game's scope; begin() then builds a mode scope on top, selects the level and
 * announces it, so the services find the settings and the save as the test left them.
 */
#include "rewards/rewards_game.h"

#include "app/start/GameSettings.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/CampaignSettings.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Random.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelMessages.h"
#include "rewards/RewardsInstaller.h"
#include "rewards/granting/RewardGrantingService.h"

RewardsTest::RewardsTest() {
    const GameSettings& all = *Asset<GameSettings>("settings/app/GameSettings");
    auto& config = game.scope.get<ConfigService>();
    config.AddGlobalScriptables({all.GlobalSettings.begin(), all.GlobalSettings.end()});
    config.AddDynamicScriptables(all.MainCampaignSettings->GetAllScriptables(), ConfigService::DEFAULT_ID);
    game.loadSave();
    // With a fixed seed, random rewards come out the same in each run.
    GameRandom = Random(7);
    LogRecorder::text().clear();
}

void RewardsTest::begin(int level) {
    // Destroys the old scope before the new one is made; the assignment alone would keep both
    // alive for a moment.
    mode.reset();
    mode = std::make_unique<Scope>("MiniGame", &game.scope);
    mode->eager<SystemUnlockingService>();
    mode->existing<TestWumbles, IMetaWumbleInfo>(wumbles);
    InstallRewards(*mode);
    mode->eager<RewardGrantingService, IRewardGrantingService>();
    mode->build();
    ServiceUtilities::SetupScopedProvider(*mode);
    // Levels count from 1, indexes from 0.
    game.progress().SetLevelId(settings<LevelLayoutSet>().GetLevelIdAtIndex(level - 1), level - 1);
    game.player().LoadLevelData();
    const bool inEvent = game.scope.get<ActiveCampaign>().IsEvent();
    publish(LevelLoadedEvent{.AreaId = inEvent ? "Fair" : "", .IsLTE = inEvent});
}

void RewardsTest::beginEvent() {
    game.account().ActiveLTEData = Record<ActiveLTEData>();
    // The event must be entered first, because begin() asks whether the campaign is an event.
    game.enter("Fair");
    begin();
}

void RewardsTest::grant(CurrencyTypes currency, double amount) {
    publish(GrantCurrencyEvent{.Type = currency, .Amount = amount});
}
