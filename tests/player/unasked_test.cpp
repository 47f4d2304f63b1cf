// Tests of popups that open by themselves. They must not interrupt the player, must not get lost, and must appear in
// order of priority.
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "account/api/AccountPanelIds.h"
#include "account/survey/AppReviewService.h"
#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "app/api/AppPanelIds.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/RaceSaveData.h"
#include "core/save/data/UISaveData.h"
#include "engine/canvas/button.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/touch.h"
#include "engine/input/pointer.h"
#include "engine/storage/preferences.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "events/api/LTEMessages.h"
#include "events/battlepass/pass_player.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/DerizurodoruMessages.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "minigames/mini_game_player.h"
#include "player/veteran.h"
#include "presentation/api/CameraMessages.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/OfferMessages.h"
#include "shop/store_dialog.h"
#include "support/orders.h"
#include "ui/messenger.h"

namespace {
using namespace TollmarkPanelIds;

struct Activity {
    const char* what;
    void (*begin)(Driver& game);
    double seconds = 4;
    void (*end)(Driver& game) = [](Driver&) {};
    friend void PrintTo(const Activity& activity, std::ostream* out) { *out << activity.what; }
};

const Activity activities[] = {
    {"the shop", [](Driver& game) { game.tap(HUD, "Tabs/Shop"); }},
    {"the event's page", openEventTab},
    {"the settings", [](Driver& game) { game.tap(HUD, "Settings"); }},
    {"the survey", [](Driver& game) { game.service<UIPanelService>().Show(POPUP_SURVEY); }},
    {"what could be better", [](Driver& game) { game.service<UIPanelService>().Show(POPUP_RATE_US_Feedback); }},
    {"a worker in the hand",
     [](Driver& game) {
         const GridVector from{3, 0}, to{3, 1};
         game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, from, 50, true);
         game.lookFor(from, to);
         game.interruptAt = game.time() + 0.01;  // stops carry() while the finger is down
         try {
             game.carry(from, to);
         } catch (const Driver::Interrupted&) {
         }
         EXPECT_TRUE(Pointer::current().held());
         game.interruptAt = 1e18;
     }},
    {"a flight over the quarry", [](Driver&) { publish(PanCameraBackEvent{.FromRow = 20, .Seconds = 5}); }},
    {"a half-open chest",
     [](Driver& game) {
         publish(UIShowMultiRewardPopupEvent{.AllResults = {grantedChest(lootOf({{CurrencyTypes::Gem, 5}}, {}))}});
         game.wait(1);
         tapRewardScreen(game);
     }},
    {"the wheel", [](Driver&) { publish(UIShowRewardWheelPopupEvent()); }},
    {"the store's page",
     [](Driver& game) {
         game.tap(HUD, "VizeDozid");
         game.tap(POPUP_VIZEDOZID, "Buy");
     },
     4, cancelAtStore},
    {"a mini-game", [](Driver& game) { enterMiniGame(game, "minigames/boards/Board2"); }},
    {"the way into an event",
     [](Driver& game) {
         openEventTab(game);
         game.tap(HUD, "Preview/Start");
     },
     1, [](Driver& game) { waitForCampaign(game, true); }},
};
}  // namespace

class Unasked : public testing::TestWithParam<Activity> {};

TEST_P(Unasked, NothingOpensOverWhatThePlayerDoesAndAllComesAfterwards) {
    const Activity& activity = GetParam();
    Player player = eventPlayer();
    player.level = 10;
    Driver game(player);
    game.wait(1);
    Messenger messenger(game);
    activity.begin(game);
    for (const char* news : {"AppReview", "PetsDeparture", "NewSeason", "SeasonsEnd", "SeasonsPrizes"})
        messenger.bring(news);
    game.wait(activity.seconds);
    EXPECT_EQ(messenger.came, std::vector<std::string>());
    activity.end(game);
    game.backToLevel();
    std::vector<std::string> all = std::exchange(messenger.came, {});
    for (int i = 0; i < 20 && all.size() < 5; ++i) {
        game.forgetNews();
        for (std::string& news : messenger.comeIn(0.1)) all.push_back(std::move(news));
    }
    EXPECT_EQ(all,
              (std::vector<std::string>{"SeasonsPrizes", "SeasonsEnd", "NewSeason", "PetsDeparture", "AppReview"}));
}

INSTANTIATE_TEST_SUITE_P(While, Unasked, testing::ValuesIn(activities),
                         [](auto row) { return format("Activity{}", row.index); });

namespace {
// A player for whom many features have something to announce after two weeks away.
struct Returner : Driver {
    static Player player() {
        Player player = veteran(10);
        player.date = honeyBegins + TimeSpan::FromDays(20);
        player.hadPeace = player.collectsEarnings = false;
        player.prepare = [](Scope& program) { program.get<Preferences>().setInt(AppReviewService::ReviewedKey, 0); };
        return player;
    }
    Returner() : Driver(player()) {
        backToLevel();
        beginBoneCycle(*this);
        bringPet(*this);
        savedBoneRace(*this).JubbleBonesCollected = 1;
        publish(GrantVizeDozidEvent{60});
        auto& blossoms = service<DerizurodoruService>();
        std::vector<ObstacleInstance*> obstacles = service<ObstacleFactory>().RemainingObstaclesByList();
        std::ranges::sort(obstacles, std::greater(),
                          [](const auto* each) { return each->IdPos().z; });  // furthest from the crew first
        for (const ObstacleInstance* obstacle : obstacles) {
            if (blossoms.TrySpawnBlossom({obstacle->IdPos(), TimeSpan::FromHours(1), {}})) break;
        }
        EXPECT_EQ(blossoms.Count(), 1);
        wait(5);
        backToLevel();
        note<UIShowBattlePassEndedPopupEvent>("the season's last chance");
        note<UIShowBattlePassPopupEvent>("the new season");
        note<UIShowVudOdudaGonePopupEvent>("the sleeping pet");
        note<UIShowVudOdudaFinalOfferPopupEvent>("the race's last offer");
        note<UIShowDerizurodoruExpiredPopupEvent>("the wilted blossom");
        bill<UIShowOfferPopupEvent>();
        bill<UIShowTieredOfferPopupEvent>();
        bill<UIShowChainOfferPopupEvent>();
        bill<UIShowVerticalChainOfferPopupEvent>();
        bill<UIShowRemoveAdsPopupEvent>();
        bill<UIShowVizeDozidPopupEvent>();
        bill<UIShowBattlePassPremiumUpsellPopupEvent>();
    }
    template <class Message>
    void note(const char* name) {
        hear<Message>([this, name](const Message&) { seen.push_back(name); });
    }
    template <class Message>
    void bill() {
        hear<Message>([this](const Message&) { bills.push_back(time()); });
    }
    void visit(double minutes) {
        const double end = time() + minutes * 60, usual = std::exchange(frameSeconds, 0.2);
        while (time() < end) {
            frame();
            if (shows(POPUP_RATE_US)) seen.push_back("Having fun?");
            if (!whatIsHeld().empty()) backToLevel();
        }
        frameSeconds = usual;
    }

    std::vector<std::string> seen;
    std::vector<double> bills;  // when popups with offers opened, in seconds since the start
};
const std::vector<std::string> allThatMatters{"the season's last chance", "the new season", "the sleeping pet",
                                              "the race's last offer", "the wilted blossom"};
}  // namespace

TEST(Unasked, WhoComesBackAfterTwoWeeksHasSeenAllInTheThirdShortVisitAndMeetsOneBillInEach) {
    Returner game;
    for (int visit = 1; visit <= 12; ++visit) {
        game.restart(visit == 1 ? TimeSpan::FromDays(14) : TimeSpan::FromHours(8));
        game.bills.clear();
        game.visit(5);
        EXPECT_LE(game.bills.size(), 1u) << visit;
        if (visit != 3) continue;
        for (const std::string& each : allThatMatters) {
            const bool mayHaveGone = each == "the wilted blossom";  // the crew may have broken its obstacle
            EXPECT_GE(std::ranges::count(game.seen, each) + mayHaveGone, 1) << each;
        }
    }
}

TEST(Unasked, WhoComesBackAfterTwoWeeksForAnHourMeetsItInItsOrder) {
    Returner game;
    game.restart(TimeSpan::FromDays(14));
    game.visit(60);
    game.seen.resize(std::min(game.seen.size(), allThatMatters.size()));
    EXPECT_EQ(game.seen, allThatMatters);
    for (size_t i = 1; i < game.bills.size(); ++i) EXPECT_GE(game.bills[i] - game.bills[i - 1], 299) << i;
}

TEST(Unasked, FourShortVisitsADayMeetAllThatIsOwedAndAreAskedForARatingOnce) {
    Returner game;
    game.account().UISaveData->Set(UISaveFlags::OwesReviewPrompt, true);
    for (int visit = 0; visit < 14 * 4; ++visit) {
        game.restart(TimeSpan::FromHours(6));
        game.visit(3);
    }
    for (const std::string& each : allThatMatters) EXPECT_GE(std::ranges::count(game.seen, each), 1) << each;
    EXPECT_EQ(std::ranges::count(game.seen, "Having fun?"), 1);
}

namespace {
// A simulated finger. Checks that a panel's buttons only react to taps once the player has had time to see the panel.
class Finger : public LivingObject {
public:
    explicit Finger(Driver& game) : _game(game) {}
    ~Finger() override { end(); }

    void tap(Vec2 place) {
        look();
        SceneObject* touched = touchedAt(place);
        if (Button* button = touched ? touched->getAbove<Button>() : nullptr) on(button->onClick, &Finger::note);
        Pointer::current().press(place);
        _game.frame();
        look();
        Pointer::current().release();
        _game.frame();
    }
    void rest(double seconds) {
        for (const double end = _game.time() + seconds; _game.time() < end; look()) _game.frame();
    }
    int surprises = 0;

private:
    void look() {
        if (_game.topPanel() == _panel) return;
        _panel = _game.topPanel();
        _since = _game.time();
        _isAsked = _game.time() - _lastPress < 1;
        surprises += !_isAsked;
    }
    void note() {
        _lastPress = _game.time();
        if (_panel == HUD || !_panel) return;
        EXPECT_GE(_game.time() - _since, _isAsked ? 0.1 : 0.4) << _panel.ToString();
    }

    Driver& _game;
    PanelID _panel;
    double _since = 0, _lastPress = -1;
    bool _isAsked = false;
};
}  // namespace

// The finger pauses now and then, because most popups only open by themselves while the player is idle.
TEST(Unasked, AFingerThatTapsOnInOnePlaceForAnHourPressesNothingThatItCouldNotSee) {
    Returner game;
    game.frameSeconds = 0.1;
    int surprises = 0;
    for (int part = 0; part < 12; ++part) {
        game.close();
        if (part == 3) {
            giveOrders(game.dataFolder(), R"({"TitleData": {"RemoteUpdateSettings": {"RemoteConfigForceVersion": 2}},
                "RemoteConfig": {"RemoteVersion": 2}})");
        }
        game.launch(part == 0 ? TimeSpan::FromDays(14) : TimeSpan::FromHours(5));
        Finger finger(game);
        const Vec2 size = Screen::current().size();
        const Vec2 place{size.x * (part % 3 + 1) / 4, size.y * (part / 3 + 1) / 6};
        for (const double end = game.time() + 300; game.time() < end && !game.wantsToQuit();) {
            for (int i = 0; i < 40; ++i) finger.tap(place);
            if (game.service<UIPanelService>().PanelIsActive(SPLASH_SCREEN)) continue;
            game.backToLevel();
            Driver::playOn();
            finger.rest(4.5);
        }
        surprises += finger.surprises;
    }
    EXPECT_GT(surprises, 20);
}
