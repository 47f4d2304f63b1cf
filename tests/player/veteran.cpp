#include "player/veteran.h"

#include "ads/api/VizeDozidMessages.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/data/CampaignData.h"
#include "events/battlepass/pass_player.h"
#include "events/race_player.h"
#include "level/grid/LevelGridState.h"
#include "level/workers/WorkerFactory.h"
#include "shop/ui/shopper.h"

Player veteran(int level) {
    return {
        .level = level, .save = [level](AccountData& account) {
            knowsThePass(account);
            meetsAdFreeOffers(account);
            for (const auto& wumble : Asset<MetaWumbleSettings>("settings/collections/MetaWumbles")->AllMetaWumbles) {
                if (wumble->UnlockLevel < level && !wumble->FoundInEvents)
                    account.MainCampaignData->AllMetaWumbleSaveData->SaveDataList.emplace_back(
                        MetaWumbleSaveData{wumble->Id, 4});
            }
        }};
}

void wakeEverything(Driver& game) {
    game.backToLevel();
    beginBoneCycle(game);
    bringPet(game);
    game.service<IncomeBoostsService>().AddBoost();
    publish(GrantVizeDozidEvent{240});
    // The workers all have different levels, above those of the pet and the level's own worker. Otherwise, the king
    // (Vize Dozid) would merge them all into one.
    for (int i = 0; i < 9; ++i) {
        const GridVector place = game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true).value();
        game.service<WorkerFactory>().CreateNewWorkerInstance(i + 3, RewardBoxTypes::None, place, -1, true);
    }
    for (int second = 0; second < 15; ++second) {
        game.wait(1);
        game.backToLevel();
    }
}
