#include <gtest/gtest.h>

#include "core/save/SaveFile.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SaveVersion.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "events/lte/event_player.h"
#include "outside/LocalBackend.h"
#include "outside/billing/LocalBilling.h"
#include "rewards/api/RewardScreenMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/offers.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"
#include "shop/test_products.h"
#include "shop/web/XsollaService.h"

namespace two_computers {
using enum CurrencyTypes;

// One player with one store account, who switches between two computers. Both use the same cloud save, but the other
// computer's local save is older.
class TwoComputers {
    const TemporaryFolder _cloud;

public:
    Driver game;

    explicit TwoComputers(Player player) : game(WithCloud(std::move(player), _cloud.path())) {
        Play(1);
        game.close();
        _otherSave = *readFile(SavePath());
    }

    void Play(int deeds) {
        for (int deed = 0; deed < deeds; ++deed) {
            publish(SaveGameEvent{.HasPlayed = true});
            game.wait(0.1);
        }
        publish(SaveGameEvent{.ForceSave = true});
        game.wait(1);
        _played = game.account().SaveVersion->SaveNumber;
    }
    void ChangeSeats() {
        if (game.isRunning()) game.close();
        const std::string left = *readFile(SavePath());
        ASSERT_TRUE(writeFile(SavePath(), std::exchange(_otherSave, left)));
        game.start(TimeSpan::FromMinutes(20));
        game.backToLevel();
    }
    bool IsWhereItWasPlayedLast() const { return game.account().SaveVersion->SaveNumber >= _played; }

private:
    static Player WithCloud(Player player, const std::string& cloud) {
        player.prepare = [cloud](Scope& program) { program.get<ProgramOptions>().backend = cloud; };
        return player;
    }
    std::string SavePath() const { return SaveFile::PathIn(game.dataFolder()); }

    std::string _otherSave;
    uint64_t _played = 0;
};

void buyOnTheWeb(Driver& game, const char* product) {
    run(game.service<XsollaService>().BuyOnXsolla(*game.service<IAPService>().FindIAPData(product), "test"));
    payAtStore(game);
    game.tap(TollmarkPanelIds::POPUP_XSOLLAPURCHASE, "Claim");
}

TEST(TwoComputers, WhatWasPaidOnOneComesOnceToTheGameThatGoesOn) {
    const struct {
        const char* name;
        void (*pay)(Driver& game);
        double (*count)(Driver& game);
        double comes;
        bool isShown = false;
        bool isRestored = false;  // whether the store also restores it on the other computer
    } rows[] = {
        {"gems", [](Driver& game) { buyProduct(game, "GemsPinch"); }, [](Driver& game) { return game.wallet(Gem); },
         100},
        {"a bundle", [](Driver& game) { buyProduct(game, "TestBundle"); },
         [](Driver& game) { return game.wallet(Elixir); }, 70, true},
        {"a bundle of the web shop", [](Driver& game) { buyOnTheWeb(game, "TestBundle"); },
         [](Driver& game) { return game.wallet(Elixir); }, 70, true},
        {"gems of the web shop, with their extra", [](Driver& game) { buyOnTheWeb(game, "GemsCone"); },
         [](Driver& game) { return game.wallet(Gem); }, 605, true},
        {"an offer that is sold once",
         [](Driver& game) {
             buy(game, {.Offer = offersOf(game).AllActiveOffers.Find(OfferTypes::StageOffers)});
             payAtStore(game);
         },
         [](Driver& game) { return liveOffer(game, OfferTypes::StageOffers).empty() ? 1. : 0.; }, 1, true},
        {"the season's pass", [](Driver& game) { buyProduct(game, "PremiumPass"); },
         [](Driver& game) { return double(game.account().BattlePassSaveData->IsPremium); }, 1},
        {"no ads for good", [](Driver& game) { buyProduct(game, "RemoveAdsForEver"); },
         [](Driver& game) { return double(game.account().HasRemovedAds); }, 1, false, true},
        {"no ads weekly", [](Driver& game) { buyProduct(game, "RemoveAdsWeekly"); },
         [](Driver& game) { return double(game.account().HasRemovedAds); }, 1, false, true},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        TwoComputers both({.level = levelOfOffer("LunchBreak"), .content = testBundle()});
        Driver& game = both.game;
        game.start();
        const double before = row.count(game);
        game.service<LocalBackend>().Unanswered = "UpdateUserData";
        row.pay(game);
        game.backToLevel();
        game.wait(1);
        EXPECT_EQ(row.count(game), before + row.comes);
        EXPECT_EQ(game.service<LocalBilling>().OpenOrderCount(), 0) << "only the save knows of it";

        both.ChangeSeats();
        both.Play(30);
        EXPECT_EQ(row.count(game), before + row.isRestored);
        game.backToLevel();
        const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
        both.ChangeSeats();
        EXPECT_TRUE(both.IsWhereItWasPlayedLast());
        EXPECT_EQ(row.count(game), before + row.comes);
        EXPECT_EQ(screens.size(), size_t(row.isShown));
        both.Play(1);
        both.ChangeSeats();
        EXPECT_EQ(row.count(game), before + row.comes) << "once";
    }
}

TEST(TwoComputers, WhatWasPaidForAnEventThatIsOverComesHome) {
    Player player = eventPlayer();
    player.content = testBundle();
    TwoComputers both(player);
    Driver& game = both.game;
    game.start();
    const double atHome = game.wallet(Elixir);
    enterEvent(game);
    game.backToLevel();
    game.service<LocalBackend>().Unanswered = "UpdateUserData";
    run(game.service<IAPService>().PurchaseItem(*game.service<IAPService>().FindIAPData("TestBundle"), {}));
    payAtStore(game);
    game.backToLevel();
    EXPECT_EQ(game.account().MainCampaignData->Currencies[Elixir], atHome);
    both.ChangeSeats();
    game.restart(TimeSpan::FromDays(10));
    game.backToLevel();
    both.Play(30);
    EXPECT_EQ(game.wallet(Elixir), atHome);
    both.ChangeSeats();
    EXPECT_TRUE(both.IsWhereItWasPlayedLast());
    EXPECT_EQ(game.wallet(Elixir), atHome + 70);
}

}  // namespace two_computers
