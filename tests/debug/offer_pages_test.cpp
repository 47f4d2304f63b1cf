/*
 * Checks the console pages that control shop offers and their calendar, and the text they print.
 * The tests choose a level or date at which a certain offer is due, change something through a
 * page, and then ask which offer of a type is live; an empty name means none. Where an offer has
 * to end or return, the game is restarted, since the offers are worked out again from the save and
 * the clock at the start.
 */
#include <gtest/gtest.h>

#include "debug/tester.h"
#include "rewards/api/RewardData.h"
#include "rewards/kinds/RewardKind.h"
#include "shop/offers/OfferCalendar.h"
#include "shop/offers/offers.h"

namespace offer_pages {
constexpr const char *Options = "Offer Options", *Calendar = "Offer Calendar Controls";

// A step outside the chain reads back as -1 instead of being cut to the nearest valid one, unlike
// the number fields on other pages. The page can also bring up the next weekly offer, whatever the
// chain is set to.
TEST(OfferPages, TheChainIsSetToAStep) {
    Tester game({.level = 7, .date = chainDay()});
    for (const auto& [typed, read] : {std::pair{"2", "2"}, {"9", "-1"}, {"0", "0"}}) {
        game.write(Options, "ChainOfferIndex", typed);
        EXPECT_EQ(game.read(Options, "ChainOfferIndex"), read);
    }
    game.press(Options, "ShowNextWeeklyOffer");
    EXPECT_EQ(liveOffer(game, OfferTypes::WeeklyOffers), "PrizeBooth");
}

TEST(OfferPages, TheResetBringsFinishedOffersBack) {
    Tester game({.level = levelOfOffer("LunchBreak")});
    offersOf(game).RemoveOffer(offersOf(game).GetOfferInstance("LunchBreak"));
    game.restart();
    // Makes sure that the removal itself outlasts a restart. Otherwise the offer could be back
    // already and the reset would prove nothing.
    ASSERT_EQ(liveOffer(game, OfferTypes::StageOffers), "");
    game.press(Options, "ResetMainGameOfferData");
    game.restart();
    EXPECT_EQ(liveOffer(game, OfferTypes::StageOffers), "LunchBreak");
}

// Builds a debug calendar that starts with a chosen item, lets that item run out, and returns to
// the normal calendar.
TEST(OfferPages, AGeneratedCalendarHoldsUntilItIsCleared) {
    Tester game({.level = 7, .date = chainDay()});
    // Stepping back from the first item wraps round to the end of the list, so the generated
    // calendar begins with the last item.
    game.press(Calendar, "PreviousCalendarItem");
    const std::string last = game.read(Calendar, "SelectedCalendarItemDisplay");
    game.press(Calendar, "NextWeeklyCalendarItem");
    game.press(Calendar, "GenerateToDebugCalendar");
    game.wait(1);
    EXPECT_TRUE(game.read(Calendar, "SelectedCalendarDisplay").starts_with("Event ID: " + last + " Date: "));
    EXPECT_TRUE(offersOf(game).GetOfferInstance(last));
    // The date is one on which a chain offer would run, so its absence shows that the debug
    // calendar replaces the normal one instead of adding to it.
    EXPECT_EQ(liveOffer(game, OfferTypes::ChainOffer), "");
    EXPECT_NE(game.printed(Calendar, "PrintOfferCalendarToConsole").find("Mins: 15\nOffer Duration in Hours: 0.25\n"),
              std::string::npos);

    // Each generated slot lasts 15 minutes, the 0.25 hours printed above. Coming back 20 minutes
    // later lands in the second slot: the first offer is gone and the weekly one is live.
    game.restart(TimeSpan::FromMinutes(20));
    game.wait(1);
    EXPECT_EQ(liveOffer(game, OfferTypes::WeeklyOffers), "PrizeBooth");
    EXPECT_FALSE(offersOf(game).GetOfferInstance(last));
    game.press(Calendar, "ClearDebugCalendar");
    game.restart();
    // A slot of the normal calendar lasts a week, 10,080 minutes, which tells it apart from the 15
    // minutes of a generated one.
    EXPECT_EQ(game.service<OfferCalendar>().Slots().front().DurationInMins, 7 * 24 * 60);
}

// Looks for single parts of the long printouts, so other offers may change freely, but compares
// the two reward texts in full. A failure prints the missing part along with the whole text.
TEST(OfferPages, PrintOffersAndTheirRewards) {
    Tester game({.level = 3});
    const std::string starter = game.printed(Options, "PrintAllStarterPackOffersToConsole");
    for (const char* part : {"Purchase Limit: 1\nIAP Data:\n- TeaPartyBundle\n", "Profiles: \n\t- Everyone",
                             "Offer Title: Tea Party\nOffer Subtitle: None\n", "Intended USD Price: 1.99\n",
                             "Total Rewards: 3\n- Currency:\n\t- Type: Gem\n\t- Amount: x400\n"})
        EXPECT_NE(starter.find(part), std::string::npos) << part << " in " << starter;
    EXPECT_NE(game.printed(Options, "PrintAllGemBridgingOffersToConsole")
                  .find("Players assigned to Empty Cohort will be offered BridgeJar"),
              std::string::npos);
    EXPECT_EQ(
        RewardKind::FormatAllRewardsForDebugLog(RewardHolder(std::make_shared<RewardChest>(ChestTypes::Legendary, 2))),
        "- Chest:\n\t- Type: Legendary Chest\n\t- Tier: T11 Chest\n\t- Amount: x2 Chest(s)");
    // Nine skips of 10 minutes make 90 minutes. The hours are whole numbers, so 1.5 is printed as
    // 1.
    EXPECT_EQ(
        RewardKind::FormatAllRewardsForDebugLog(RewardHolder(std::make_shared<RewardConsumable>(ElementId(41010), 9))),
        "- Consumable:\n\t- Type: TimeSkip10m\n\t- Amount in Mins: x90 total minute(s)\n"
        "\t- Amount in Hours: x1 hour(s)");
}

}  // namespace offer_pages
