#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "ads/api/AdMessages.h"
#include "ads/watching/TollmarkAdsService.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "backend/cohorting/CohortingService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/text/NumberText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/scene/scene.h"
#include "engine/world/world_view.h"
#include "events/lte/event_player.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/wheel/ILevelInfoForWheel.h"
#include "rewards/wheel/RewardWheelService.h"
#include "rewards/wheel/RewardWheelSettings.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "support/ads.h"
#include "support/gallery.h"
#include "ui/panels/UIPanelService.h"
#include "ui/rigs/CharacterImage.h"

namespace wheel_test {
using namespace TollmarkPanelIds;
constexpr PanelID WHEEL = POPUP_REWARDWHEEL, NEW_WORKER = POPUP_REWARDWHEEL_WUMBLEREWARD;
constexpr ElementId TenMinutes{41010};

RewardWheelSettings& settings() { return *Asset<RewardWheelSettings>("settings/rewards/Wheel"); }
RewardWheelService& wheelOf(Driver& game) { return game.service<RewardWheelService>(); }
RewardWheelSaveData& spinsOf(Driver& game) { return *game.account().MainCampaignData->RewardWheelData; }
void choose(const char* reward) { publish(DebugRewardWheelEvent{reward, true}); }

// Gives the wheel the slots that these tests know, whatever the game's wheel has.
Player withKnownSlots(Player player) {
    player.prepare = [own = std::move(player.prepare)](Scope& program) {
        settings().AllRewards.clear();
        for (const char* prize : {"Gold5m", "Worker1", "Skip1", "Gold15m", "Worker3", "Gold30m", "Skip3", "Gold2h"})
            settings().AllRewards.push_back(
                {.WeightedChance = 1, .Reward = Asset<Reward>(format("GameData/rewards/wheel/Wheel{}", prize))});
        if (own) own(program);
    };
    return player;
}

struct Spinner : Driver {
    explicit Spinner(Player player = {.level = 7}) : Driver(withKnownSlots(std::move(player))) {}
    RewardWheelService& wheel() { return wheelOf(*this); }
    int skips() { return service<InventoryService>().CountOf(TenMinutes); }
    void open() {
        tap(HUD, "Wheel");
        waitFor(WHEEL);
    }
    void spin(const char* button) {
        tap(WHEEL, button);
        if (std::string_view(button) == "VideoSpin/Ready") watchAd(*this);
        waitUntil("the wheel turns", [&] { return !sees(WHEEL, "Close"); });
    }
    void waitForStop() {
        waitUntil("the wheel stops", [&] { return sees(WHEEL, "Close"); });
    }
    GameStateTypes state() { return service<GameStateService>().CurrentGameState(); }
    std::string textUnderTicker() {
        const auto height = [&](int slot) { return find(WHEEL, format("Slot{}/Amount", slot)).position().y; };
        int top = 0;
        for (int slot = 1; slot < 8; ++slot) top = height(slot) > height(top) ? slot : top;
        EXPECT_NEAR(find(WHEEL, format("Slot{}/Amount", top)).position().x, find(WHEEL, "Hub").position().x, 0.5);
        return text(WHEEL, format("Slot{}/Amount", top));
    }
    int claimAnother() {  // claims a free spin's prize without the UI; returns the slot
        spinsOf(*this).StoredFreeSpins = 1;
        const WheelSpinResult prize = wheel().TryClaimRewardWheel().value();
        if (const auto* gold = dynamic_cast<const CurrencyRewardInSecondsResults*>(prize.Results.get()))
            publish(ReleaseReserveHudCurrencyEvent{.Amount = gold->GoldEarned});
        return prize.SlotIndex;
    }
};

TEST(Wheel, PaysEachKindOfPrizeOnTheSliceThatShowsItAndThenCountsDown) {
    Spinner game;
    const auto& released = game.record<ReleaseReserveHudCurrencyEvent>();
    const auto& ended = game.record<RewardWheelEndedEvent>();
    const auto& ticks = game.record<WheelTickEvent>();
    const auto& claims = game.record<ClaimAnalyticEvent>();
    const auto& skipped = game.record<UIShowTimeSkipPopupEvent>();
    const auto& transactions = game.record<TransactionAnalyticEvent>();
    const auto lastSpin = [&] {
        std::string kind;
        for (const auto& claim : claims)
            kind = claim.ClaimSource == "RewardWheelScreen" ? claim.Rewards["r1"].asText() : kind;
        return kind;
    };
    game.frameSeconds = 1. / 60;
    EXPECT_EQ(game.text(HUD, "Wheel"), "Spin!");
    game.picture("hud");
    game.open();
    EXPECT_FALSE(game.sees(WHEEL, "Countdown"));

    choose("WheelGold30m");
    const double gold =
        game.service<ILevelInfoForWheel>().IncomePerSecond() * 1800 *
        game.service<ICardInfo>().TryGetStatCardValue(CardStatTypes::GlobalBonusLuckyWheelGoldProfit).value_or(1);
    ASSERT_GT(gold, 0);
    const double before = game.wallet(CurrencyTypes::Gold);
    game.spin("FreeSpin");
    EXPECT_GE(game.wallet(CurrencyTypes::Gold), before + gold);
    EXPECT_EQ(lastSpin(), "free spin");
    EXPECT_EQ(std::ranges::count(transactions, TransactionClassificationTypes::FromRewardWheel,
                                 &TransactionAnalyticEvent::TransactionClassification),
              1);
    game.wait(1.5);
    game.picture("turning");
    EXPECT_TRUE(released.empty());
    EXPECT_FALSE(game.canTap(WHEEL, "VideoSpin"));
    EXPECT_EQ(game.state(), GameStateTypes::WheelSpinning);
    game.waitForStop();
    EXPECT_EQ(game.textUnderTicker(), ToAbbreviatedString(gold));
    ASSERT_EQ(released.size(), 1u);
    EXPECT_DOUBLE_EQ(released[0].Amount, gold);
    EXPECT_EQ(game.state(), GameStateTypes::WheelSpin) << "in which the bar is seen";
    EXPECT_EQ(ended.size(), 2u);
    EXPECT_GE(ticks.size(), 48u);  // 16 ticks per turn, for three to five turns
    EXPECT_LE(ticks.size(), 80u);
    game.wait(0.4);
    game.picture("stopped");
    EXPECT_NE(game.text(WHEEL, "Countdown").find("+1 free in 3h 59m"), std::string::npos);

    game.frameSeconds = 0.05;
    choose("WheelWorker3");
    const auto& given = game.record<GiveFreeWorkerEvent>();
    const int level = game.service<WorkerFactory>().CurrentSpawnerLevelIndex() + 3;
    game.spin("VideoSpin/Ready");
    ASSERT_FALSE(given.empty());
    EXPECT_EQ(given[0].Level, level);
    EXPECT_EQ(lastSpin(), "ad spin");
    game.waitFor(NEW_WORKER);
    EXPECT_EQ(game.textUnderTicker(), format("Lv {}", level + 1));
    EXPECT_EQ(game.text(NEW_WORKER, "Level"), format("Level {}", level + 1));
    game.wait(0.3);
    game.tap(NEW_WORKER, "Outside");
    game.waitUntilGone(NEW_WORKER, 0.6);
    EXPECT_EQ(game.state(), GameStateTypes::WheelSpin);

    choose("WheelSkip3");
    const int skips = game.skips();
    game.spin("VideoSpin/Ready");
    game.waitFor(POPUP_TIMESKIP);
    EXPECT_NEAR(skipped.at(0).SecondsSkipped, 1800, 0.01);
    EXPECT_EQ(game.skips(), skips);
    game.waitUntilGone(POPUP_TIMESKIP);
    EXPECT_EQ(released.at(1).Amount, skipped[0].GoldEarned);
    EXPECT_EQ(game.state(), GameStateTypes::WheelSpin);
    EXPECT_NE(game.text(WHEEL, "Countdown").find("1/3"), std::string::npos);
    EXPECT_NE(game.text(WHEEL, "Countdown").find("ad_watch> in 59m"), std::string::npos);

    choose("WheelGold5m");
    game.spin("VideoSpin/Ready");
    game.waitForStop();
    EXPECT_FALSE(game.canTap(WHEEL, "FreeSpin"));
    game.tap(WHEEL, "Close");
    game.waitUntilGone(WHEEL);
    EXPECT_TRUE(game.service<CameraController>().WorldCamera->enabled());
    game.waitUntil("the bar shows the true gold", [&] {
        return game.text(HUD, "CurrencyBar/Gold/Amount") == ToAbbreviatedString(game.wallet(CurrencyTypes::Gold));
    });
    game.tap(given[0].SpawnPos);
    game.waitUntil("the worker is out of its box",
                   [&] { return game.service<WorkerFactory>().TryGetWorkerWithId(given[0].NewWorkerID); });
    game.restart(TimeSpan::FromMinutes(125));
    game.wait(1);
    EXPECT_EQ(game.text(HUD, "Wheel"), "2/3");
    EXPECT_TRUE(game.sees(HUD, "Wheel/Unlocked/Badge/Video"));
    game.service<TollmarkAdsService>().SetRemovedAds(true);
    game.wait(0.1);
    EXPECT_TRUE(game.sees(HUD, "Wheel/Unlocked/Badge/Call"));
    game.open();
    EXPECT_NE(game.text(WHEEL, "Countdown").find("2/3"), std::string::npos);
    EXPECT_NE(game.text(WHEEL, "Countdown").find("+1 free in"), std::string::npos) << "no film is left to watch";
}

TEST(Wheel, ACardThatComesWhileItIsOpenRaisesTheGoldAndItsSlice) {
    Spinner game;
    const auto& reserved = game.record<SetUICurrencyReserveEvent>();
    game.open();
    const std::string before = game.text(WHEEL, "Slot0/Amount");
    publish(GrantCardsEvent{{{"GoldWheelCard", 1}}});
    const double bonus = game.service<ICardInfo>().TryGetCardValue("GoldWheelCard").value();
    choose("WheelGold5m");
    game.spin("FreeSpin");
    game.waitForStop();
    EXPECT_DOUBLE_EQ(reserved.at(0).CurrencyAmount, game.service<ILevelInfoForWheel>().IncomePerSecond() * 300 * bonus);
    EXPECT_EQ(game.textUnderTicker(), ToAbbreviatedString(reserved[0].CurrencyAmount));
    EXPECT_NE(game.textUnderTicker(), before);
}

TEST(Wheel, AWorkerWhoseShowIsClosedAtOnceLeavesItsRig) {
    Spinner game;
    publish(UIShowWheelWumbleRewardPopupEvent());
    game.frame();
    const CharacterImage& image = *game.find(NEW_WORKER, "Worker").get<CharacterImage>();
    ASSERT_TRUE(image.Rig());
    game.service<UIPanelService>().Hide(NEW_WORKER);
    game.wait(1);
    EXPECT_FALSE(image.Rig());
}

TEST(Wheel, InTestGroupBAWonSkipGoesIntoTheBag) {
    Spinner game({.level = 7, .prepare = [](Scope&) {
                      Asset<InventorySettings>("settings/rewards/Inventory")->TestGroup = InventoryTestGroup::B;
                  }});
    const int skips = game.skips();
    choose("WheelSkip3");
    game.open();
    game.spin("FreeSpin");
    game.waitFor(POPUP_GAINED_CONSUMABLES);
    EXPECT_EQ(game.skips(), skips + 3);
}

TEST(Wheel, ASkipThatIsWonAsTheEventEndsIsKeptForHome) {
    Player player = eventPlayer();
    player.level = 7;
    Spinner game(player);
    enterEvent(game);
    const int skips = game.skips();
    choose("WheelSkip3");
    game.open();
    game.spin("FreeSpin");
    game.account().ActiveLTEData->EndDate = game.now();
    game.waitFor(POPUP_GAINED_CONSUMABLES);
    EXPECT_EQ(game.skips(), skips + 3);
}

TEST(Wheel, TheBackKeyOrAKillDuringASpinPaysOnce) {
    Spinner game;
    const auto& reserved = game.record<SetUICurrencyReserveEvent>();
    const auto& released = game.record<ReleaseReserveHudCurrencyEvent>();
    const auto& ended = game.record<RewardWheelEndedEvent>();
    choose("WheelGold2h");
    game.open();
    game.spin("FreeSpin");
    game.back();  // ignored during a spin; the close button is hidden, too
    game.waitForStop();
    ASSERT_EQ(released.size(), 1u);
    EXPECT_EQ(released[0].Amount, reserved.at(0).CurrencyAmount);
    EXPECT_EQ(ended.size(), 2u);
    game.back();
    game.waitUntilGone(WHEEL);
    EXPECT_EQ(game.whatIsHeld(), "");

    const int skips = game.skips();
    choose("WheelSkip1");
    game.open();
    game.spin("VideoSpin/Ready");
    game.wait(1);
    game.kill();
    game.start();
    game.waitFor(POPUP_MULTIREWARDS);  // the prize must be shown, or the player would not notice it
    EXPECT_EQ(game.skips(), skips + 1);
    EXPECT_EQ(game.wheel().GetStoredSpinAmount(), 0);
    EXPECT_EQ(game.wheel().GetStoredAdSpinAmount(), 2);
}

TEST(Wheel, APrizeOfAWindowThatWasLeftDuringTheSpinIsShownInTheNextLevel) {
    const TimeSpan hour = TimeSpan::FromHours(1);
    for (const char* reward : {"WheelGold2h", "WheelSkip1"}) {
        for (const bool isMinimised : {false, true}) {
            SCOPED_TRACE(format("{} {}", reward, isMinimised ? "minimised" : "closed"));
            Spinner game;
            choose(reward);
            game.open();
            game.spin("FreeSpin");
            game.wait(1);
            isMinimised ? game.pause(hour) : game.restart(hour);
            game.getTo(POPUP_MULTIREWARDS);
        }
    }
}

TEST(Wheel, LeavesNothingHeldWheneverItIsClosed) {
    for (const char* reward : {"WheelWorker1", "WheelSkip1"}) {
        for (const bool hasStopped : {false, true}) {
            SCOPED_TRACE(format("{} {}", reward, hasStopped ? "is presented" : "is still to come"));
            Spinner game;
            choose(reward);
            game.open();
            game.spin("FreeSpin");
            game.wait(hasStopped ? 4.5 : 1);
            game.service<UIPanelService>().Hide(WHEEL);
            game.wait(hasStopped ? 4.5 : 0.5);
            EXPECT_EQ(game.whatIsHeld(), "");
        }
    }
}

TEST(Wheel, CountsDownWhileItIsOpenAndOffersANewSpinOnlyAtRest) {
    Spinner game;
    game.claimAnother();
    spinsOf(game).LastFreeSpinTimeStamp -= SecondsToTicks(240 * 60 - 5);
    game.open();
    const std::string before = game.text(WHEEL, "Countdown");
    game.wait(1.5);
    EXPECT_NE(game.text(WHEEL, "Countdown"), before);
    choose("WheelGold5m");
    game.spin("VideoSpin/Ready");
    game.waitUntil("a free spin comes", [&] { return game.wheel().GetStoredSpinAmount() == 1; });
    ASSERT_FALSE(game.sees(WHEEL, "Close")) << "it still turns";
    EXPECT_FALSE(game.canTap(WHEEL, "FreeSpin"));
    game.waitForStop();
    game.spin("FreeSpin");
}

TEST(Wheel, OffersToRemoveTheAdsOnlyWhileThatIsOnSale) {
    Spinner game;
    game.open();
    for (const bool isOnSale : {false, true}) {
        game.service<SystemUnlockingService>().ToggleSystemUnlocks(SystemUnlockingTypes::RemoveAdsStoreIAP);
        publish(RewardWheelUpdatedEvent());
        EXPECT_EQ(game.sees(WHEEL, "RemoveAds"), isOnSale);
    }
    game.tap(WHEEL, "RemoveAds");
    game.tap(TollmarkPanelIds::POPUP_REMOVE_ADS, "Exit");
    game.service<TollmarkAdsService>().SetRemovedAds(true);
    EXPECT_FALSE(game.sees(WHEEL, "RemoveAds"));
}

TEST(Wheel, SpendsOneSpinForADoubleTapAndNoneForATapThatIsClosedOnOrAVideoThatFails) {
    Spinner game;
    game.frameSeconds = 0.01;
    spinsOf(game).StoredFreeSpins = 2;
    game.open();
    game.tap(WHEEL, "FreeSpin");
    game.back();
    game.wait(0.5);
    EXPECT_EQ(game.wheel().GetStoredSpinAmount(), 2);
    game.open();
    game.tap(WHEEL, "Wheel");  // a tap on the wheel does the same as the spin button
    game.tap(WHEEL, "FreeSpin");
    game.wait(0.5);
    EXPECT_EQ(game.wheel().GetStoredSpinAmount(), 1);
    game.service<UIPanelService>().Hide(WHEEL);
    game.wait(0.5);

    spinsOf(game).StoredFreeSpins = 0;
    game.open();
    game.tap(WHEEL, "VideoSpin/Ready");
    closeAdEarly(game);
    game.wait(0.5);
    EXPECT_EQ(game.wheel().GetStoredAdSpinAmount(), 3);
}

TEST(Wheel, WithoutAFreeSpinTheCakePointsAtWhatThereIs) {
    Spinner game;
    spinsOf(game).StoredFreeSpins = 0;
    for (const char* what : {"VideoSpin", "Countdown"}) {
        game.open();
        game.tap(WHEEL, "Wheel");
        game.wait(0.1);
        EXPECT_NE(game.find(WHEEL, what).localRotation().z, 0) << what;
        game.wait(1);
        EXPECT_EQ(game.find(WHEEL, what).localRotation().z, 0) << what;
        game.back();
        spinsOf(game).StoredAdSpins = 0;
    }
}

TEST(Wheel, IsLockedBeforeItsLevelAndDoesNotRefillThen) {
    Driver game({.level = 6});
    spinsOf(game).StoredFreeSpins = 0;
    game.wait(1);
    EXPECT_FALSE(game.canTap(HUD, "Wheel"));
    EXPECT_NE(game.text(HUD, "Wheel").find('7'), std::string::npos);
    EXPECT_EQ(spinsOf(game).LastFreeSpinTimeStamp, 0);
}

TEST(Wheel, SpinsCatchUpToTheirCapsAndAClaimAtTheCapRestartsTheTimer) {
    Spinner game;
    game.claimAnother();
    choose("WheelWorker1");
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(game.wheel().TryClaimAdRewardWheel());
    EXPECT_FALSE(game.wheel().TryClaimAdRewardWheel());
    EXPECT_FALSE(game.wheel().TryClaimRewardWheel());
    game.wait(0.5);
    game.restart(TimeSpan::FromHours(30));
    game.wait(1);
    EXPECT_EQ(game.wheel().GetStoredSpinAmount(), 1);
    EXPECT_EQ(game.wheel().GetStoredAdSpinAmount(), 3);
    game.claimAnother();
    EXPECT_NEAR(game.wheel().GetNextRewardSpinInSeconds(), 240 * 60, 0.1);
}

TEST(Wheel, FollowsItsWeights) {
    Spinner game;
    settings().AllRewards = {{1, 1000, settings().AllRewards[0].Reward},
                             {1, 1000, settings().AllRewards[3].Reward},
                             {2, 1000, settings().AllRewards[5].Reward}};
    int counts[3] = {};
    for (int i = 0; i < 800; ++i) ++counts[game.claimAnother()];
    EXPECT_NEAR(counts[0], 200, 45);
    EXPECT_NEAR(counts[2], 400, 50);
}

TEST(Wheel, NeverRepeatsASlotAndGivesNoWorkerToAFullBaseAndNoSkipBeyondTheLimit) {
    Spinner game;
    game.service<InventoryService>().GrantItems(TenMinutes, 60 - game.skips());
    for (int i = 0, last = -1; i < 200; ++i) {
        const bool isFull = !game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation();
        const int slot = game.claimAnother();
        ASSERT_NE(slot, last);
        ASSERT_FALSE(isFull && (slot == 1 || slot == 4));
        last = slot;
        if (i % 40 == 0) game.restart();
    }
    EXPECT_FALSE(game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation());
    EXPECT_GE(game.skips(), 70);
    EXPECT_LE(game.skips(), 72);
}

TEST(Wheel, ASlotComesAsOftenRunningAsItMay) {
    Spinner game;
    settings().AllRewards[0].MaxInARowAllowed = 2;
    choose("WheelGold5m");
    for (const bool comes : {true, true, false, true}) EXPECT_EQ(game.claimAnother() == 0, comes);
}

TEST(Wheel, TheCatchupRuleSometimesPaysAPartnerForTheLowestWorker) {
    Spinner game;
    game.service<WorkerFactory>().CreateNewWorkerInstance(
        0, RewardBoxTypes::None, game.service<ILevelInfoForWheel>().FreeSpawnCell().value(), -1, true);
    const auto worker = std::make_shared<RewardWorker>(3);
    worker->UseCatchupRule = true;
    game.wheel().PushForcedReward(worker);
    const auto& given = game.record<GiveFreeWorkerEvent>();
    for (int i = 0; i < 16; ++i) game.claimAnother();
    std::set<int> levels;
    for (const auto& each : given) levels.insert(each.Level);
    EXPECT_EQ(levels, (std::set{0, game.wheel().LevelIndexOf(*worker)}));
}

TEST(Wheel, KeepsTheSpinWhenNothingCanBeGiven) {
    Spinner game;
    game.expectError("unable to be granted");
    game.expectError("999");
    const std::shared_ptr<const RewardData> unpayable[] = {std::make_shared<RewardChest>(),
                                                           std::make_shared<RewardConsumable>(ElementId(999))};
    for (const auto& reward : unpayable) {
        game.wheel().PushForcedReward(reward);
        EXPECT_FALSE(game.wheel().TryClaimRewardWheel());
        game.wheel().PopForcedReward();
    }
    settings().AllRewards.resize(1);
    game.claimAnother();
    EXPECT_FALSE(game.wheel().TryClaimAdRewardWheel());
    EXPECT_EQ(game.wheel().GetStoredAdSpinAmount(), 3);
}

TEST(Wheel, AForcedRewardBringsASpinTakesTheNearestSlotAndComesOnce) {
    Spinner game;
    game.claimAnother();
    const auto worker = std::make_shared<RewardWorker>(4);
    const auto gold = std::make_shared<RewardCurrencyInSeconds>(2000);
    game.wheel().PushForcedReward(gold);
    game.wheel().PushForcedReward(worker);
    EXPECT_EQ(game.wheel().GetDisplayRewardData()[5], gold);
    EXPECT_EQ(game.wheel().GetDisplayRewardData()[4], worker);
    game.wait(1);
    const int level = game.service<WorkerFactory>().CurrentSpawnerLevelIndex() + 1;
    game.open();
    game.spin("FreeSpin");
    game.waitFor(NEW_WORKER);
    EXPECT_EQ(game.text(NEW_WORKER, "Level"), format("Level {}", level + 4));
    EXPECT_EQ(game.textUnderTicker(), format("Lv {}", level + 3));  // the slot shows its regular prize again
    EXPECT_TRUE(game.wheel().PopForcedReward());
    EXPECT_FALSE(game.wheel().PopForcedReward());
}

TEST(Wheel, RefusesContentThatItCannotPay) {
    Driver game(
        {.content = {
             {"test/Chest.json", R"({"type": "Reward", "RewardHolder": {"RewardType": "Chest", "RewardData": {}}})"},
             {"test/Wheel.json", R"({"type": "RewardWheelSettings", "AllRewards": [{"Reward": "test/Chest"}]})"}}});
    game.expectError("the wheel pays only workers, seconds of gold and items");
    Asset<RewardWheelSettings>("test/Wheel").get();
}

TEST(Wheel, ACohortHasSlotsOfItsOwn) {
    Spinner game;
    const Asset<CohortProfile> buyers("GameData/backend/cohorts/Buyers");
    settings().AllTargetedRewards = {{{buyers}, {settings().AllRewards[7]}}};
    EXPECT_EQ(game.wheel().GetDisplayRewardData().size(), 8u);
    game.service<CohortingService>().CurrentCohortProfile = {buyers};
    EXPECT_EQ(game.wheel().GetDisplayRewardData().size(), 1u);
    EXPECT_EQ(game.claimAnother(), 0);
}

GallerySample::Description withSpins(std::string state, int free, int video) {
    return {.panel = WHEEL, .state = state, .player = {.level = 7}, .show = [=](Driver& game) {
                game.service<SystemUnlockingService>().BlockRemoteLockingFeatures = true;
                spinsOf(game).StoredFreeSpins = free;
                spinsOf(game).StoredAdSpins = video;
                game.wait(0.5);
                publish(UIShowRewardWheelPopupEvent());
            }};
}
const GallerySample freeSpin(withSpins("Free", 1, 3)), videoSpin(withSpins("Video", 0, 3)),
    noSpin(withSpins("Empty", 0, 0));
const GallerySample newWorker({.panel = NEW_WORKER,
                               .player = {.level = 7},
                               .show =
                                   [](Driver&) { publish(UIShowWheelWumbleRewardPopupEvent{.WumbleLevelIndex = 8}); },
                               .after = 0.5});
}  // namespace wheel_test
