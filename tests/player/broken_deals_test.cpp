// Purchases and rewards are atomic: if the game is killed or closed in the middle of one, the player has all of it or
// nothing after the next start.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "ads/api/AdsPanelIds.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/wumbles/wumble_deeds.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/InventorySaveData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/LevelStateData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/WorkforceData.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/pass_player.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/pickups/LevelChestFactory.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/offers.h"
#include "shop/store_dialog.h"
#include "shop/ui/shopper.h"
#include "support/ads.h"
#include "support/disk_history.h"

using namespace TollmarkPanelIds;

namespace broken_deals {

using Goods = std::map<std::string, double>;
constexpr const char* HoursOfGold = "hours of gold";

void add(Goods& goods, const std::string& campaign, const CampaignData& from) {
    for (const auto& [currency, amount] : from.Currencies) goods[campaign + enumName(currency)] += amount;
    for (const auto& card : from.AllCardData->CardSaveDataList) {
        goods[campaign + "card upgrades"] += card->CardLevel - 1;
        goods[campaign + "card copies"] += card->CardAmount;
    }
    for (const auto& wumble : from.AllMetaWumbleSaveData->SaveDataList) {
        goods[campaign + "Wumbles"] += wumble->Level;
        goods[campaign + "Wumble copies"] += wumble->Amount;
    }
    if (from.Inventory->Items) goods[campaign + "items"] = from.Inventory->Items->TotalItems();
    const LevelState& level = *from.CurrentLevelState;
    for (const auto& building : level.AllIncomeGeneratorData->IncomeGeneratorDataList)
        goods[campaign + "building levels"] += building->LevelIndex + 1;
    goods[campaign + "treat boxes"] = double(level.AllTreatBoxSaveData->TreatBoxSaveDataList.size());
    goods[campaign + "treat boxes on the ground"] = double(level.LevelTreatBoxData->LevelTreatBoxDataList.size());
    goods[campaign + "King Dozid"] = from.VizeDozidSaveData->KingActive;
    goods[campaign + "place"] = double(level.LevelStateData->BaseGridPosition.z);
    for (const auto& chest : level.LevelChestData->LevelChestsDataList) ++goods[campaign + enumName(chest->ChestType)];
    for (const auto& pickup : level.LevelCurrencyData->LevelCurrencyDataList) {
        if (pickup->CurrencyType != CurrencyTypes::Gold)
            goods[campaign + enumName(pickup->CurrencyType) + " on the ground"] += pickup->Amount;
    }
}

Goods goodsOf(const Driver& game) {
    const AccountData& account = game.account();
    Goods goods;
    for (const auto& [currency, amount] : account.Currencies) goods[enumName(currency)] = amount;
    add(goods, "", *account.MainCampaignData);
    if (account.ActiveLTEData) add(goods, "event's ", *account.ActiveLTEData->LTECampaignData);
    const BattlePassSaveData& pass = *account.BattlePassSaveData;
    goods["tiers"] = double(std::ranges::count(pass.ClaimedRewardsStr + pass.ClaimedPremiumRewardsStr, '1'));
    goods["premium"] = pass.IsPremium;
    if (account.MainCampaignData->JubbleBonesSaveData) goods["pet"] = boneRaceOf(game).PetActive();
    std::erase_if(goods, [](const auto& each) { return each.second == 0; });
    const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    goods[HoursOfGold] = game.wallet(CurrencyTypes::Gold) / (income * 3600);
    return goods;
}

// Gold may differ by less than an hour's income, because the buildings keep earning.
bool areSame(Goods one, Goods other) {
    return std::abs(one[HoursOfGold] - std::exchange(other[HoursOfGold], one[HoursOfGold])) < 1 && one == other;
}

std::string textOf(const Goods& goods, const Goods& before) {
    std::string text;
    for (const auto& [name, amount] : goods) {
        const auto old = before.find(name);
        const double change = amount - (old == before.end() ? 0 : old->second);
        if (change != 0) text += format("{} {:+g}, ", name, change);
    }
    for (const auto& [name, amount] : before)
        if (!goods.contains(name)) text += format("{} {:+g}, ", name, -amount);
    return text.empty() ? "nothing" : text;
}

struct Deal {
    const char* name;
    Player player;
    void (*prepare)(Driver& game);
    void (*make)(Driver& game);
    double minutesAway = 0;  // minutes between closing the window and the next start
};

GridVector freeCell(Driver& game) { return *game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true); }

std::vector<Deal> deals() {
    return {
        {"AChestForGems",
         {.level = 4},
         [](Driver& game) { setGems(game, 1000); },
         [](Driver& game) {
             openTabOf(game, "Shop");
             game.tap(HUD, "Chests/Silver");
             game.tap(POPUP_SHOP_CHEST_PURCHASE, "Buy");
             tapThroughRewards(game);
         }},
        {"AFreeChest",
         {.level = 4},
         [](Driver& game) { game.restart(TimeSpan::FromHours(13)); },
         [](Driver& game) {
             openTabOf(game, "Shop");
             game.tap(HUD, "FreeChest");
             game.tap(POPUP_SHOP_FREECHEST_CLAIM, "Claim");
             tapThroughRewards(game);
         }},
        {"GemsForMoney",
         {.level = 4},
         [](Driver&) {},
         [](Driver& game) {
             buyProduct(game, "GemsPinch");
             game.wait(2);
         }},
        {"AChestOnTheGround",
         {.level = 4},
         [](Driver& game) { publish(SpawnLevelChestEvent{ChestTypes::Golden, freeCell(game), 3}); },
         [](Driver& game) {
             game.tap(game.service<LevelChestFactory>().FirstOfTypes({ChestTypes::Golden})->Pos());
             tapThroughRewards(game);
         }},
        {"AGate", {.level = 6}, [](Driver& game) { digToNextGate(game); }, [](Driver& game) { openNextGate(game); }},
        {"ASpinOfTheWheel",
         {.level = 7},
         [](Driver&) {},
         [](Driver& game) {
             publish(DebugRewardWheelEvent{"WheelGold2h", true});
             game.tap(HUD, "Wheel");
             game.tap(POPUP_REWARDWHEEL, "FreeSpin");
             game.wait(6);
         }},
        {"ACardsLevel",
         {.level = 4},
         [](Driver& game) { makeUpgradable(game, "FudgeCard"); },
         [](Driver& game) {
             openTabOf(game, "Cards");
             game.tap(HUD, "Found/FudgeCard");
             game.tap(POPUP_CARD_INFO, "Upgrade");
             game.wait(4);
         }},
        {"TheTimeSkipsOfTheBag",
         {.level = 6},
         [](Driver& game) { game.service<InventoryService>().GrantItems(ElementId(41010), 3); },
         [](Driver& game) {
             game.tap(HUD, "Bag");
             game.tap(POPUP_INVENTORY_USE, "Use");
             game.waitFor(POPUP_CONSUME_TIME_SKIP_SEQUENCE);
             game.backToLevel();
         }},
        {"TheFlagsOfAnEvent", eventPlayer(),
         [](Driver& game) {
             enterEvent(game);
             game.grant(CurrencyTypes::Flag, 3);
         },
         [](Driver& game) { leaveEvent(game); }},
        {"ThePrizeOfAnEvent", eventPlayer(), [](Driver& game) { finishEvent(game, 3, 300); },
         [](Driver& game) {
             openEventTab(game);
             game.tap(HUD, "Claim/Finish");
             tapThroughRewards(game);
         }},
        {"AnEventsEnd", eventPlayer(),
         [](Driver& game) {
             enterEvent(game);
             game.grant(CurrencyTypes::Flag, 3);
             publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gem, 7, freeCell(game)});
             game.restart(game.account().ActiveLTEData->EndDate - game.now() - TimeSpan::FromSeconds(40));
         },
         [](Driver& game) {
             game.waitFor(POPUP_LTE_FORCEEXIT, 60);
             game.tap(POPUP_LTE_FORCEEXIT, "Go");
             waitForCampaign(game, false);
             game.backToLevel();
         },
         5},
        {"TheEndOfASeason", PassPlayer{.points = 5000, .isPremium = true}, [](Driver&) {},
         [](Driver& game) {
             endSeason(game);
             game.getTo(POPUP_BATTLEPASS_MAIN);
             game.tap(POPUP_BATTLEPASS_MAIN, "ClaimAll");
             tapThroughRewards(game);
         }},
        {"ADayOfASubscription",
         {.level = 6},
         [](Driver& game) {
             buyProduct(game, "RemoveAdsWeekly");
             game.wait(2);
         },
         [](Driver& game) {
             game.pause(TimeSpan::FromHours(25));
             game.wait(2);
             game.backToLevel();
         }},
        {"TiersOfThePass", PassPlayer{.points = 300}, [](Driver&) {},
         [](Driver& game) {
             openPass(game);
             game.tap(POPUP_BATTLEPASS_MAIN, "1/Free/Claim");
             tapThroughRewards(game);
         }},
        {"ThePrizeOfATeamRace",
         {.level = 9},
         [](Driver& game) {
             setRacePoints(game, 200);
             skipToRaceEnd(game);
         },
         [](Driver& game) {
             game.tap(HUD, "CoopRace");
             game.tap(POPUP_COOP_RACE, "Claim");
             tapThroughRewards(game);
         }},
        {"ThePrizeOfABoneRace",
         {.level = 9},
         [](Driver& game) {
             beginBoneCycle(game);
             savedBoneRace(game).JubbleBonesCollected = 1;
             setGems(game, 1000);
             game.restart(TimeSpan::FromHours(47.99));
         },
         [](Driver& game) {
             game.getTo(POPUP_PET_WUMBLEFINALOFFER);
             game.tap(POPUP_PET_WUMBLEFINALOFFER, "Two/Buy");
             game.wait(2);
             game.backToLevel();
         }},
        {"ThePetsTime",
         {.level = 9},
         [](Driver& game) {
             setGems(game, 1000);
             bringPet(game);
         },
         [](Driver& game) {
             game.pause(petTimeLeft(game));
             game.getTo(POPUP_PET_WUMBLEGONE);
             game.tap(POPUP_PET_WUMBLEGONE, "Wake");
             game.wait(2);
         }},
        {"ABuildingsLevels",
         {.level = 6},
         [](Driver& game) {
             const auto& building = game.service<IncomeGeneratorFactory>()[0];
             game.grant(CurrencyTypes::Gold, building.Upgrader.GetCostForUpgrades(60));
             // Saves in the middle of the upgrade, as some abilities do.
             game.hear<IncomeGeneratorUpgradedEvent>([](const auto&) { publish(SaveGameEvent()); });
         },
         [](Driver& game) {
             game.service<IncomeGeneratorFactory>()[0].Upgrader.TryPurchaseUpgrade(60, {});
             game.wait(2);
         }},
        {"AWumblesLevel", wumbles::player(9, {{wumbles::Tuppet, 3, 4}}, 150), [](Driver&) {},
         [](Driver& game) {
             openWumbleTab(game);
             game.tap(HUD, "Found/Tuppet");
             game.tap(MAGICWUMBLES_INFOPOPUP, "Buy");
             game.tap(MAGICWUMBLES_UPGRADE, "Continue");
         }},
        {"AnOrderOfTheWebShop",
         {.level = 10},
         [](Driver&) {},
         [](Driver& game) {
             openShop(game);
             game.tap(HUD, "Web/GemsCone");
             payAtStore(game);
             game.tap(POPUP_XSOLLAPURCHASE, "Claim");
             tapThroughRewards(game);
         }},
        {"ThePremiumPass", PassPlayer{.points = 300}, [](Driver&) {},
         [](Driver& game) {
             openPass(game);
             game.tap(POPUP_BATTLEPASS_MAIN, "Offer/Buy");
             game.tap(POPUP_BATTLEPASS_UPSELL, "Buy");
             payAtStore(game);
             game.wait(3);
         }},
        {"GemsForAVideo",
         {.level = 3},
         [](Driver& game) {
             openShop(game);
             game.tap(HUD, "FreeGems");
         },
         [](Driver& game) {
             openShop(game);
             game.tap(HUD, "FreeGems");
             game.tap(POPUP_FREE_GEMS, "Video/Ready");
             watchAd(game);
             game.wait(1);
         }},
        {"AnOfferWithTiers",
         {.level = 7, .date = tiersDay()},
         [](Driver&) {},
         [](Driver& game) {
             game.tap(HUD, "TieredOfferButton");
             game.tap(POPUP_TIERED_OFFERS, "Large/Buy/Money");
             payAtStore(game);
             tapThroughRewards(game);
         }},
        {"AStepOfAChain",
         {.level = 7, .date = chainDay()},
         [](Driver& game) { setGems(game, 500); },
         [](Driver& game) {
             buy(game, {.Offer = offersOf(game).AllActiveOffers.Find(OfferTypes::ChainOffer), .Index = 0});
             tapThroughRewards(game);
         }},
        {"TheKingForNothing",
         {.level = 12},
         [](Driver& game) { game.service<VizeDozidService>().GiveFreeVisit(); },
         [](Driver& game) {
             game.tap(HUD, "VizeDozid");
             game.tap(POPUP_VIZEDOZID, "Free");
             game.wait(2);
         }},
        {"AChestInAnEvent", eventPlayer(),
         [](Driver& game) {
             enterEvent(game);
             setGems(game, 1000);
         },
         [](Driver& game) {
             openTabOf(game, "Shop");
             game.tap(HUD, "Chests/Silver");
             game.tap(POPUP_SHOP_CHEST_PURCHASE, "Buy");
             tapThroughRewards(game);
         }},
        {"ATreatBox",
         {.level = 6},
         [](Driver& game) { publish(SpawnLevelTreatBoxEvent{ObstacleRewardTypes::TreatBoxB, freeCell(game)}); },
         [](Driver& game) {
             const auto& boxes = game.account().MainCampaignData->CurrentLevelState->LevelTreatBoxData;
             game.tap(boxes->LevelTreatBoxDataList[0]->Pos);
             game.tap(POPUP_TREATBOX, "Video/Ready");
             watchAd(game);
             game.tap(POPUP_TREATBOX, "Claim");
             game.wait(1);
         }},
        {"GemsOnTheGround",
         {.level = 6},
         [](Driver& game) { publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gem, 7, freeCell(game)}); },
         [](Driver& game) {
             const auto& ground = game.account().MainCampaignData->CurrentLevelState->LevelCurrencyData;
             game.tap(ground->LevelCurrencyDataList[0]->Pos);
             game.wait(2);
         }},
    };
}

void save(Driver& game) {
    publish(SaveGameEvent{.ForceSave = true});
    game.frame();
}

// Starts the game, closes all popups that greet the player, and returns what the player has. Before that, if
// `secondsOfAnother` is set, launches the game and kills it after that many seconds.
Goods goodsAfterStart(Driver& game, double minutesAway = 0, double secondsOfAnother = 0) {
    if (secondsOfAnother > 0) {
        game.launch();
        while (game.time() < secondsOfAnother) game.frame();
        game.kill();
    }
    game.start(TimeSpan::FromMinutes(minutesAway));
    game.backToLevel();
    game.wait(1);
    game.backToLevel();
    return goodsOf(game);
}

struct LongBrokenDeals : testing::TestWithParam<Deal> {};
INSTANTIATE_TEST_SUITE_P(Deals, LongBrokenDeals, testing::ValuesIn(deals()),
                         [](const auto& deal) { return std::string(deal.param.name); });

TEST_P(LongBrokenDeals, AreWholeOrUndone) {
    const Deal& deal = GetParam();
    const auto begin = [&](Driver& game) {
        deal.prepare(game);
        game.backToLevel();
        save(game);
    };

    // A kill leaves only the files on disk. So record every state of these files during the deal, and start the game
    // from each of them. For every other state, also kill the restarted game after three seconds, and start it again.
    Goods before, after;
    double seconds = 0;
    {
        Driver game(deal.player);
        begin(game);
        const Goods atFirst = goodsOf(game);
        DiskHistory disk(game);
        const double start = game.time();
        deal.make(game);
        seconds = game.time() - start;
        game.backToLevel();
        save(game);
        const std::vector<DiskHistory::Files> states = disk.finish();
        const auto goodsIn = [&](const DiskHistory::Files& state, double secondsOfAnother = 0) {
            game.kill();
            disk.restore(state);
            return goodsAfterStart(game, 0, secondsOfAnother);
        };
        before = goodsIn(states.front()), after = goodsIn(states.back());
        EXPECT_FALSE(areSame(atFirst, after)) << "goodsOf() does not list what changes hands";
        bool isMade = false;
        for (size_t i = 1; i + 1 < states.size(); ++i) {
            const Goods goods = goodsIn(states[i], i % 2 ? 3 : 0);
            isMade |= areSame(goods, after);
            EXPECT_TRUE(areSame(goods, isMade ? after : before))
                << format("killed in state {} of {}: ", i, states.size()) << textOf(goods, before);
        }
    }

    // Unlike a kill, closing the window gives the game a chance to save. Close it at different moments.
    constexpr int closings = 8;
    for (int i = 0; i < closings; ++i) {
        Driver game(deal.player);
        begin(game);
        const double moment = seconds * (i + 0.5) / closings;
        game.interruptAt = game.time() + moment;
        try {
            deal.make(game);
        } catch (const Driver::Interrupted&) {
        }
        game.interruptAt = 1e18;
        game.close();
        const Goods goods = goodsAfterStart(game, deal.minutesAway);
        EXPECT_TRUE(areSame(goods, before) || areSame(goods, after))
            << format("closed after {:.2f} s: ", moment) << textOf(goods, before);
    }
}

}  // namespace broken_deals
