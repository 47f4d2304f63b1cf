#include "player/veteran.h"

#include "ads/api/VizeDozidMessages.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/data/CampaignData.h"
#include "events/battlepass/pass_player.h"
#include "events/race_player.h"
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
    for (int level = 0; level < 8; ++level)
        game.service<WorkerFactory>().CreateNewWorkerInstance(level, RewardBoxTypes::None, {level % 7, level / 7}, -1,
                                                              true);
    for (int second = 0; second < 15; ++second) {
        game.wait(1);
        game.backToLevel();
    }
}
