// Tests the rules of the Wumble collection, in the running game.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "abilities/api/AbilityMessages.h"
#include "abilities/api/IAbilityService.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/data/CampaignData.h"
#include "events/api/LTEMessages.h"
#include "events/lte/event_player.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/ui/screen/reward_screen.h"
#include "support/whole_saves.h"
#include "ui/panels/UIPanelService.h"

namespace {
std::string stateOf(const MetaWumbleInstance& wumble) {
    const char* state = wumble.IsOwned() ? "owned" : wumble.IsUnowned() ? "unowned" : "locked";
    return format("{} {}+{}", state, wumble.WumbleLevel(), wumble.Amount());
}

void grantCopies(ElementId id, int amount) { publish(GrantMetaWumbleEvent{"", {{id, amount}}}); }

// Locks all Wumbles that wumble_player.h does not name, so that chests hold only those that the tests know.
Player withoutNewWumbles(Player player) {
    player.prepare = [](Scope&) {
        for (const Asset<MetaWumbleData>& wumble :
             Asset<MetaWumbleSettings>("settings/collections/MetaWumbles")->AllMetaWumbles) {
            if (wumble->Id > wumbles::Twilick) wumble->UnlockLevel = lastQuarry;
        }
    };
    return player;
}
}  // namespace

TEST(WumbleCollection, KnowsStatesAndCosts) {
    using namespace wumbles;
    Driver game(withoutNewWumbles(player(
        11, {{Tuppet, 1, 5}, {Clovie, 10, 7}, {Whisket, 0, 3}, {Dunket, 3, 2}, {Fizzwick, 0, 1}, {999, 2, 2}}, 140)));
    const struct {
        ElementId id;
        const char* state;
        int copies, syrup, copiesToLevel3;
        bool canUpgrade, reachesLevel3;
    } cases[] = {
        {Tuppet, "owned 1+5", 2, 50, 5, true, true},       {Clovie, "owned 10+7", 0, 0, 0, false, true},
        {Whisket, "unowned 0+3", 5, 50, 10, false, false}, {Snoozel, "unowned 0+0", 5, 50, 0, false, false},
        {Dunket, "owned 3+2", 2, 290, 0, false, true},     {Ribbin, "unowned 0+0", 3, 100, 0, false, false},
        {Sorbie, "locked 0+0", 3, 100, 0, false, false},   {Fizzwick, "unowned 0+1", 2, 200, 4, false, false},
    };
    for (const auto& each : cases) {
        const MetaWumbleInstance& wumble = of(game, each.id);
        SCOPED_TRACE(wumble.ToString());
        EXPECT_EQ(stateOf(wumble), each.state);
        EXPECT_EQ(wumble.GetNextUpgradeCostMetaWumble(), each.copies);
        EXPECT_EQ(wumble.GetNextUpgradeCostCurrency(), each.syrup);
        EXPECT_EQ(wumble.GetTotalUpgradeCostMetaWumbles(3), each.copiesToLevel3);
        EXPECT_EQ(wumble.CanUpgrade(), each.canUpgrade);
        EXPECT_EQ(wumble.CanBeUpgradedTo(3), each.reachesLevel3);
    }
    EXPECT_FALSE(of(game, Tuppet).CanBeUpgradedTo(4));
    EXPECT_EQ(of(game, Dunket).GetMissingCurrencyToUpgrade(), 150);
    const MetaWumblesByState sorted = game.service<MetaWumbleService>().GetAllSortedWumbles();
    std::string notFound;
    for (const MetaWumbleInstance* wumble : sorted.NotFound) notFound += wumble->ToString() + " ";
    EXPECT_EQ(notFound, "Whisket Snoozel Cracknel Ribbin Fizzwick ");

    game.restart();
    EXPECT_EQ(game.account().MainCampaignData->AllMetaWumbleSaveData->SaveDataList.size(), 6u)
        << "also the unknown one";
}

TEST(WumbleCollection, CopiesWakeAWumbleAndPayForItsLevels) {
    using namespace wumbles;
    Driver game(player(6, {{Whisket, 9, 65}}, 3600));
    const auto& upgrades = game.record<MetaWumbleUpgradedEvent>();
    const auto& holderChanges = game.record<AbilityHolderLevelChangedEvent>();
    MetaWumbleService& service = game.service<MetaWumbleService>();
    grantCopies(Tuppet, -2);
    EXPECT_FALSE(of(game, Tuppet).HasWumble());
    grantCopies(Tuppet, 3);
    grantCopies(Tuppet, -9);
    EXPECT_EQ(stateOf(of(game, Tuppet)), "unowned 0+0");
    EXPECT_EQ(game.service<IAbilityService>().TryGetHolderLevel(Tuppet), std::nullopt);
    grantCopies(Tuppet, 8);
    EXPECT_EQ(stateOf(of(game, Tuppet)), "owned 1+3");
    EXPECT_EQ(game.service<IAbilityService>().TryGetHolderLevel(Tuppet), 0);

    EXPECT_TRUE(service.ShouldShowNewWumbleHUDBadge());
    service.RefreshLastSeenNewWumbles();
    for (const ElementId id : {Tuppet, Tuppet, Whisket, Whisket, Clovie}) publish(UpgradeMetaWumbleEvent{"", id});
    EXPECT_EQ(stateOf(of(game, Tuppet)) + ", " + stateOf(of(game, Whisket)), "owned 2+1, owned 10+35");
    EXPECT_EQ(game.wallet(CurrencyTypes::Syrup), 50);
    EXPECT_EQ(upgrades.size(), 3u);
    ASSERT_EQ(holderChanges.size(), 2u);
    EXPECT_EQ(holderChanges[0].NewLevel, 1);
    grantCopies(Clovie, 5);
    EXPECT_TRUE(service.ShouldShowNewWumbleHUDBadge());

    game.wait(0.5);
    game.kill();
    game.start();
    EXPECT_EQ(stateOf(of(game, Tuppet)), "owned 2+1");
    EXPECT_EQ(game.wallet(CurrencyTypes::Syrup), 50);
}

TEST(WumbleCollection, OneThatNeedsFewerCopiesByNowWakesAtTheNextStart) {
    using namespace wumbles;
    Player finder = player(6, {{Tuppet, 0, 3}});
    finder.prepare = [](Scope&) { Asset<MetaWumbleData>("wumbles/Tuppet/Tuppet")->AmountToActivate = 2; };
    Driver game(finder);
    EXPECT_EQ(stateOf(of(game, Tuppet)), "owned 1+1");
    EXPECT_EQ(game.service<IAbilityService>().TryGetHolderLevel(Tuppet), 0);
}

TEST(WumbleCollection, OneNewWumbleFewerIsNoNews) {
    using namespace wumbles;
    void (*const deeds[])() = {[] { publish(UpgradeMetaWumbleEvent{"", Tuppet}); },
                               [] { publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = Tuppet}); },
                               [] { grantCopies(Tuppet, 1); }};
    for (const auto deed : deeds) {
        Driver game(player(6, {{Tuppet, 1, 2}, {Clovie, 1}, {Whisket, 1}}, 50));
        MetaWumbleService& service = game.service<MetaWumbleService>();
        service.RefreshLastSeenNewWumbles();
        deed();
        EXPECT_EQ(service.GetNewWumbles().size(), 2u);
        EXPECT_FALSE(service.ShouldShowNewWumbleHUDBadge());
    }
}

// Battle pass rewards always go to the main campaign, so a Wumble can wake there while the player is in an event.
TEST(WumbleCollection, OneThatWakesAtHomeDuringAnEventDoesNothingThere) {
    Driver game(eventPlayer());
    enterEvent(game);
    const auto& upgrades = game.record<MetaWumbleUpgradedEvent>();
    publish(GrantMetaWumbleEvent{"Default", {{wumbles::Tuppet, 5}}});
    EXPECT_TRUE(upgrades.empty());
    EXPECT_EQ(game.service<IAbilityService>().TryGetHolderLevel(wumbles::Tuppet), std::nullopt);
    leaveEvent(game);
    EXPECT_EQ(game.service<IAbilityService>().TryGetHolderLevel(wumbles::Tuppet), 0);
}

TEST(WumbleCollection, AChestForHomeHoldsTheSameDuringAnEvent) {
    Driver game(eventPlayer());
    const auto inside = [&] {
        return game.service<MetaWumbleService>().GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes::Rare, "Default");
    };
    const auto atHome = inside();
    enterEvent(game);
    EXPECT_EQ(inside(), atHome);
}

TEST(WumbleCollection, AnEventMakesItsWumbleCollectibleWhileItRuns) {
    Player guest{.level = 4};
    guest.prepare = [](Scope&) { Asset<MetaWumbleData>("wumbles/Brulo/Brulo")->EventId = "Fair"; };
    Driver game(guest);
    using enum LTEStates;
    const std::tuple<const char*, LTEStates, bool> cases[] = {
        {"Fair", RollingStart, true}, {"Fair", Preview, false}, {"Fair", Claim, true}, {"Other", Active, false}};
    for (const auto& [id, state, isCollectible] : cases) {
        publish(LTEStateUpdatedEvent{id, state});
        EXPECT_EQ(wumbles::of(game, wumbles::Brulo).IsUnowned(), isCollectible) << id << enumName(state);
    }
}

TEST(WumbleCollection, ChestsFirstBringWhatWakesOneAndTheOthersComeOnTop) {
    using namespace wumbles;
    using enum MetaWumbleRarityTypes;
    Driver game(
        withoutNewWumbles(player(19, {{Tuppet, 2}, {Clovie, 0, 1}, {Whisket, 0, 4}, {Snoozel, 1}, {Cracknel, 1}})));
    const MetaWumbleService& service = game.service<MetaWumbleService>();
    EXPECT_EQ(service.GetAllUnlockedWumblesOfRarity(Rare, ""),
              (std::vector<MetaWumbleCopies>{{Tuppet}, {Snoozel}, {Cracknel}, {Whisket, 1}, {Clovie, 4}}));
    const int missing = service.GetAllUnlockedWumblesOfRarity(Epic, "").back().Amount;
    for (int roll = 0; roll < 40; ++roll) {
        auto inside = game.service<ChestFactory>()
                          .RollChestContents({.ChestType = ChestTypes::MagicWumbleLarge})
                          .MetaWumbleRewards;
        ASSERT_EQ(inside[Rare].size(), 3u);
        EXPECT_EQ(inside[Rare][0], (MetaWumbleCopies{Whisket, 1}));
        EXPECT_EQ(inside[Rare][1], (MetaWumbleCopies{Clovie, 4}));
        EXPECT_EQ(inside[Rare][2].Amount, 5);
        EXPECT_EQ(inside[Epic].at(0).Amount, missing);
    }
}

TEST(WumbleCollection, ChestsHoldCopiesOfFullOnesOnlyWhenNoOtherOfThatRarityCanGrow) {
    using namespace wumbles;
    Driver game(
        withoutNewWumbles(player(19, {{Tuppet, 10}, {Clovie, 10}, {Whisket, 10}, {Snoozel, 9}, {Cracknel, 10}})));
    const auto inChests = [&] {
        return game.service<MetaWumbleService>().GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes::Rare, "");
    };
    EXPECT_EQ(inChests(), std::vector<MetaWumbleCopies>{{Snoozel}});
    of(game, Snoozel).IncreaseWumbleLevel();
    EXPECT_EQ(inChests().size(), 5u);
}

TEST(WumbleCollection, AnOldSaveIsBackFilledOnceAlsoWhenItIsKilled) {
    using namespace TollmarkPanelIds;
    for (const bool isKilled : {false, true}) {
        Driver game(
            {.level = 6,
             .save =
                 [](AccountData& account) { account.MainCampaignData->AllMetaWumbleSaveData->BackFillApplied = false; },
             .startsByHand = true});
        const auto& claims = game.record<ClaimAnalyticEvent>();
        game.start();
        game.waitFor(MAGICWUMBLES_BACKFILLPOPUP);
        if (isKilled) {
            game.kill();
            game.start();
        } else {
            game.tap(MAGICWUMBLES_BACKFILLPOPUP, "Claim");
            tapThroughRewards(game);
            game.restart();
        }
        game.wait(1);
        EXPECT_FALSE(game.shows(MAGICWUMBLES_BACKFILLPOPUP));
        EXPECT_EQ(game.shows(POPUP_MULTIREWARDS), isKilled) << "who has yet to see them is shown them";
        EXPECT_EQ(game.wallet(CurrencyTypes::Syrup), 200);
        EXPECT_EQ(stateOf(wumbles::of(game, wumbles::Clovie)) + ", " + stateOf(wumbles::of(game, wumbles::Whisket)),
                  "owned 1+0, unowned 0+0");
        ASSERT_EQ(std::ranges::count(claims, "MagicWumble_BackFill", &ClaimAnalyticEvent::ClaimSource), 1);
        EXPECT_EQ(claims[0].Rewards.size(), 3u);
    }
}

TEST(WumbleCollection, NoSaveHasAPartOfTheBackFill) {
    Driver game({.level = 6});
    AllMetaWumbleSaveData& wumbles = *game.account().MainCampaignData->AllMetaWumbleSaveData;
    wumbles.BackFillApplied = false;
    const auto owned = [&] {
        return std::tuple(wumbles.BackFillApplied, game.wallet(CurrencyTypes::Syrup), wumbles.SaveDataList.size());
    };
    expectWholeSaves(game, owned, [&] { game.service<MetaWumbleService>().TryBackFillData(); });
}
