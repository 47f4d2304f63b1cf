#include "ui/NewsScheduler.h"

#include <gtest/gtest.h>

#include <utility>

#include "app/api/GameModeMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/time/TimeService.h"
#include "core/util/OpenURL.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "outside/dialog/LocalWebsite.h"
#include "shop/store_dialog.h"
#include "tutorial/api/FTUEMessages.h"
#include "ui/messenger.h"

namespace {
using News = std::vector<std::string>;

// News that opens no panel, like a tutorial lesson. It holds up other news until its task ends.
struct Banner : LivingObject {
    ~Banner() override { end(); }
    Task<> show(double length) { co_await seconds(length); }
};
}  // namespace

TEST(NewsScheduler, TheFirstByWorthComeAndWhatIsLessWaitsBehindThem) {
    Driver game({.level = 3});
    Messenger messenger(game);
    game.tap(TollmarkPanelIds::HUD, "Settings");
    for (const char* news :
         {"King", "RacesFinalOffer", "PetsDeparture", "Lesson", "NewSeason", "SeasonsEnd", "NewTier"})
        messenger.bring(news);
    messenger.bring("King");
    game.wait(10);
    EXPECT_EQ(messenger.came, News()) << "the player reads the settings";
    game.backToLevel();
    EXPECT_EQ(messenger.comeIn(0.1), (News{"NewTier", "SeasonsEnd"})) << "what is owed does not disturb the peace";
    messenger.bring("NewTier");
    EXPECT_EQ(messenger.comeIn(1.8), News{"NewTier"}) << "nor does it wait for it";
    EXPECT_EQ(messenger.comeIn(0.3), News{"NewSeason"});
    EXPECT_EQ(messenger.comeIn(4.7), News()) << "what is less waits behind the lesson";
    EXPECT_EQ(messenger.comeIn(0.4), News{"Lesson"});
    EXPECT_EQ(messenger.comeIn(2.1), News{"PetsDeparture"});
    EXPECT_EQ(messenger.comeIn(2.1), News{"RacesFinalOffer"});
    EXPECT_EQ(messenger.comeIn(2.8), News());
    EXPECT_EQ(messenger.comeIn(10), News{"King"});
}

TEST(NewsScheduler, ThePeaceGoesOnAfterAStart) {
    Driver game({.level = 3, .hadPeace = false});
    Messenger messenger(game);
    messenger.bring("NewSeason");
    EXPECT_EQ(messenger.comeIn(0.1), News{"NewSeason"});
    for (const auto& [minutesLater, come] : {std::pair(1, News()), {2, News{"NewSeason"}}}) {
        game.restart(TimeSpan::FromMinutes(minutesLater));
        messenger.bring("NewSeason");
        EXPECT_EQ(messenger.comeIn(0.1), come) << minutesLater;
    }
}

TEST(NewsScheduler, WhoClosesTheWindowOnABillDoesNotMeetTheNextOneAtOnce) {
    Driver game({.level = 3, .hadPeace = false});
    Messenger messenger(game);
    messenger.bring("King");
    game.waitFor(TollmarkPanelIds::POPUP_EXIT);
    game.restart();
    messenger.came.clear();
    messenger.bring("WebShop");
    EXPECT_EQ(messenger.comeIn(4.5), News());
    EXPECT_EQ(messenger.comeIn(1), News{"WebShop"});
}

TEST(NewsScheduler, WhatOpensNoPanelLetsTheOthersWaitUntilItHasGone) {
    Driver game({.level = 3});
    Banner banner;
    Messenger messenger(game);
    game.service<NewsScheduler>().Bring("Achievement",
                                        {lifeOf(banner), [at = &banner](Task<>& showing) { showing = at->show(4); }});
    messenger.bring("PromptLesson");
    EXPECT_EQ(messenger.comeIn(4 / 60.0), News());
    EXPECT_EQ(messenger.comeIn(0.1), News{"PromptLesson"});
}

// News that restarts the level waits until the player has not tapped for some seconds.
TEST(NewsScheduler, BeginsALevelAnewOnlyWhenNobodyTaps) {
    Driver game({.level = 3});
    Messenger messenger(game);
    messenger.bring("OperatorsNews");
    for (int i = 0; i < 10; ++i) {
        game.tapScreen({5, 500});
        game.wait(1);
    }
    EXPECT_EQ(messenger.came, News());
    EXPECT_EQ(messenger.comeIn(0.1), News{"OperatorsNews"});
}

TEST(NewsScheduler, AClockThatWasAheadKeepsNothingAway) {
    Driver game({.level = 3});
    Messenger messenger(game);
    messenger.bring("NewSeason");
    EXPECT_EQ(messenger.comeIn(0.1), News{"NewSeason"});
    game.tap(TollmarkPanelIds::HUD, "Settings");
    for (const char* news : {"EventsEnd", "SeasonsEnd"}) messenger.bring(news);
    game.service<TimeService>().SkipActualTime(-TimeSpan::FromDays(1).TotalSeconds());
    game.backToLevel();
    EXPECT_EQ(messenger.comeIn(0.1), News{"EventsEnd"});
    EXPECT_EQ(messenger.comeIn(2.1), News{"SeasonsEnd"});
}

TEST(NewsScheduler, ThePeaceBeginsWhenTheNewsHaveGone) {
    Driver game({.level = 3});
    Messenger messenger(game);
    for (const char* news : {"NewSeason", "PetsDeparture"}) messenger.bring(news);
    game.wait(100);
    EXPECT_EQ(messenger.comeIn(1.8), News{"NewSeason"});
    EXPECT_EQ(messenger.comeIn(0.4), News{"PetsDeparture"});
}

TEST(NewsScheduler, ThereIsPeaceAfterEachLesson) {
    Driver game({.level = 3});
    Messenger messenger(game);
    publish(CompletedFTUEEvent());
    messenger.bring("NewSeason");
    EXPECT_EQ(messenger.comeIn(1.8), News());
    EXPECT_EQ(messenger.comeIn(0.4), News{"NewSeason"});
}

TEST(NewsScheduler, NewsThatNoLongerHoldLetTheNextPassAndThoseOfAFeatureThatHasEndedAreForgotten) {
    Driver game({.level = 3});
    Messenger messenger(game);
    LivingObject stale;
    game.service<NewsScheduler>().Bring("SeasonsEnd", {lifeOf(messenger), [] {}});
    game.service<NewsScheduler>().Bring("NewSeason", {lifeOf(stale), [] { ADD_FAILURE(); }});
    messenger.bring("PetsDeparture");
    stale.end();
    EXPECT_EQ(messenger.comeIn(0.1), News{"PetsDeparture"});
}

TEST(NewsScheduler, SellsOnlyToWhoHasMovedAWorkerHereAndNothingAfterTwentyMinutes) {
    Driver game({.level = 3, .hasPlayed = false});
    Messenger messenger(game);
    for (const char* news : {"PetsDeparture", "King"}) messenger.bring(news);
    EXPECT_EQ(messenger.comeIn(21), News());
    Driver::playOn();
    EXPECT_EQ(messenger.comeIn(10), News{"PetsDeparture"}) << "the king has a button";
    publish(LoadMiningGameEvent());
    messenger.bring("PetsDeparture");
    EXPECT_EQ(messenger.comeIn(3), News()) << "that was in the quarry before";
}

TEST(NewsScheduler, BringsOnlyWhatIsPaidForIntoTheShop) {
    Driver game({.level = 3});
    Messenger messenger(game);
    game.tap(TollmarkPanelIds::HUD, "Tabs/Shop");
    OpenURL(std::string(LocalWebsite::Site) + "terms");
    for (const char* news : {"EventsEnd", "Payday"}) messenger.bring(news);
    game.wait(3);
    EXPECT_EQ(messenger.came, News()) << "the browser's page lies over it";
    pressOnDialog(game, 0);
    game.wait(3);
    EXPECT_EQ(messenger.came, News{"Payday"});
    game.backToLevel();
    EXPECT_EQ(messenger.comeIn(0.1), (News{"Payday", "EventsEnd"}));
}

// A tutorial lesson can lead into the shop, and is not visible all the time. Other news must wait until it has ended.
TEST(NewsScheduler, BringsNothingIntoTheShopWhileALessonRuns) {
    Driver game({.level = 3});
    Messenger messenger(game);
    Banner lesson;
    game.service<NewsScheduler>().Bring("PromptLesson",
                                        {lifeOf(lesson), [at = &lesson](Task<>& showing) { showing = at->show(10); }});
    game.wait(2);
    game.tap(TollmarkPanelIds::HUD, "Tabs/Shop");
    messenger.bring("Payday");
    game.wait(4);
    EXPECT_EQ(messenger.came, News());
    game.wait(6);
    EXPECT_EQ(messenger.came, News{"Payday"});
}

TEST(NewsScheduler, DisturbsNobodyInAnEventsLastMinutes) {
    for (const auto& [secondsLeft, come] : {std::pair(290, News()), {330, News{"NewSeason"}}}) {
        Driver game(eventPlayer());
        enterEvent(game);
        game.backToLevel();
        game.forgetNews();
        game.playOn();
        game.account().ActiveLTEData->EndDate = game.service<TimeService>().Now() + TimeSpan::FromSeconds(secondsLeft);
        Messenger messenger(game);
        messenger.bring("NewSeason");
        EXPECT_EQ(messenger.comeIn(0.1), come) << secondsLeft;
    }
}
