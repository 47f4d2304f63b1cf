// Tests which actions count as progress. If two devices have different copies of a save, the one with more progress is
// kept. So what the player does or receives must count, and what happens automatically must not.
#include <gtest/gtest.h>

#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "ads/api/VizeDozidReward.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SaveVersion.h"
#include "engine/world/world_view.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/ui/card_player.h"
#include "rewards/wheel/RewardWheelService.h"
#include "shop/store_dialog.h"
#include "shop/ui/shopper.h"
#include "support/ads.h"

using namespace TollmarkPanelIds;

namespace {
uint64_t deedsIn(const Driver& game) {
    publish(SaveGameEvent{.ForceSave = true});
    return game.account().SaveVersion->SaveNumber;
}

constexpr GridVector From{1, 1}, To{3, 1};
void put(Driver& game, GridVector cell, RewardBoxTypes box = RewardBoxTypes::None) {
    game.service<WorkerFactory>().CreateNewWorkerInstance(40, box, cell, -1, true);
}
void putBomb(Driver& game, GridVector cell) {
    game.service<DareDirisFactory>().CreateDareDiriInstance(3, RewardBoxTypes::None, cell, {});
}
void dragBomb(Driver& game) {  // Driver::drag() aims at a worker's hat, which is higher than a bomb
    const auto onScreen = [&](GridVector cell) {
        return game.service<CameraController>().WorldCamera->toScreen(cell.ToVec3XZ() + Vec3{0, 0.5f, 0});
    };
    game.swipe(onScreen(From), onScreen(To), 12);
    game.wait(1);
}

struct Deed {
    const char* name;
    std::function<void(Driver& game)> prepare, act;
};
}  // namespace

TEST(Deeds, MakeAGameNewer) {
    const auto nothing = [](Driver&) {};
    const Deed deeds[] = {
        {"a worker is moved", [](Driver& game) { put(game, From); }, [](Driver& game) { game.drag(From, To); }},
        {"two workers merge",
         [](Driver& game) {
             put(game, From);
             put(game, To);
         },
         [](Driver& game) { game.drag(From, To); }},
        {"a bomb is moved", [](Driver& game) { putBomb(game, From); }, dragBomb},
        {"two bombs merge",
         [](Driver& game) {
             putBomb(game, From);
             putBomb(game, To);
         },
         dragBomb},
        {"a box is opened", [](Driver& game) { put(game, To, RewardBoxTypes::NormalBox); },
         [](Driver& game) { game.tap(To); }},
        {"gold is picked up", [](Driver&) { publish(SpawnLevelCurrencyEvent{.Amount = 5, .Pos = To}); },
         [](Driver& game) { game.tap(To); }},
        {"a building is upgraded", [](Driver& game) { game.grant(CurrencyTypes::Gold, 1e9); },
         [](Driver& game) { game.service<IncomeGeneratorFactory>()[0].Upgrader.TryPurchaseUpgrade(1, {}); }},
        {"gems are won", nothing, [](Driver& game) { game.grant(CurrencyTypes::Gem, 5); }},
        {"a card is won", nothing, [](Driver&) { publish(GrantCardsEvent{{{"FudgeCard", 1}}}); }},
        {"a Wumble is won", nothing, [](Driver&) { publish(GrantMetaWumbleEvent{"", {{wumbles::Tuppet, 1}}}); }},
        {"a treat box is won", nothing, [](Driver&) { publish(GrantTreatBoxEvent{ObstacleRewardTypes::TreatBoxB}); }},
        {"time skips are won", nothing,
         [](Driver& game) { game.service<InventoryService>().GrantItems(ElementId(41010), 1); }},
        {"a film pays", nothing,
         [](Driver& game) {
             game.tap(HUD, "IncomeBoost");
             game.tap(POPUP_ADWATCH_INCOMEBOOST, "Video/Ready");
             watchAd(game);
         }},
        {"the wheel pays a worker", nothing,
         [](Driver& game) {
             game.service<RewardWheelService>().PushForcedReward(std::make_shared<RewardWorker>(1));
             game.wait(1);
             EXPECT_TRUE(game.service<RewardWheelService>().TryClaimRewardWheel());
         }},
        {"the king is won", nothing,
         [](Driver& game) {
             RewardResultsList shown;
             game.service<IRewardGrantingService>().GrantForScreen(std::make_shared<RewardVizeDozid>(60), shown);
         }},
        {"the king makes his free visit", nothing,
         [](Driver& game) { game.service<VizeDozidService>().TakeFreeVisit(60); }},
        {"a building is automated", nothing,
         [](Driver& game) { publish(AutomateFactoryFromUIEvent{game.service<IncomeGeneratorFactory>()[0].IdPos()}); }},
        {"something is bought for money", nothing, [](Driver& game) { buyProduct(game, "RemoveAdsWeekly"); }},
        {"a gate is opened", digToNextGate, openNextGate},
        {"a new quarry begins",
         [](Driver& game) { game.account().MainCampaignData->CurrentLevelState->LevelCompleted = true; },
         [](Driver& game) { game.restart(); }},
    };
    for (const auto& [name, prepare, act] : deeds) {
        Driver game({.level = 5});
        game.service<WorkerFactory>().RemoveEntireWorkforce();
        prepare(game);
        game.wait(1);
        const uint64_t before = deedsIn(game);
        act(game);
        game.wait(1);
        EXPECT_GT(deedsIn(game), before) << name;
    }
}

TEST(Deeds, AreNotWhatHappensByItself) {
    const std::pair<const char*, void (*)(Driver& game)> others[] = {
        {"a start", [](Driver& game) { game.restart(TimeSpan::FromHours(5)); }},
        {"minimising", [](Driver& game) { game.pause(TimeSpan::FromMinutes(5)); }},
        {"a look",
         [](Driver& game) {
             game.tap(HUD, "Settings");
             game.backToLevel();
             for (const char* tab : {"Shop", "Cards"}) openTabOf(game, tab);
             game.backToLevel();
         }},
        {"a worker and a bomb that come",
         [](Driver& game) {
             const auto cell = [&] { return *game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true); };
             put(game, cell());
             putBomb(game, cell());
             game.wait(1);
         }},
        {"what the crew digs and earns", [](Driver& game) { game.wait(120); }},
        {"what the king merges",
         [](Driver& game) {
             auto& workers = game.service<WorkerFactory>();
             publish(GrantVizeDozidEvent{.MinsToGrant = 10});
             for (int i = 0; i < 2; ++i)
                 put(game, *game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true));
             const int before = workers.TotalActiveWorkers();
             game.waitUntil("a merge", [&] { return workers.TotalActiveWorkers() < before; });
             game.wait(1);
         }},
    };
    Driver game({.level = 5});
    game.wait(1);
    const uint64_t before = deedsIn(game);
    for (const auto& [name, happen] : others) {
        happen(game);
        EXPECT_EQ(deedsIn(game), before) << name;
    }
}
