#include "rewards/ui/screen/reward_screen.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "ads/api/VizeDozidReward.h"
#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/save/data/UnseenRewardsSaveData.h"
#include "core/time/GameStateHold.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "engine/world/showcase.h"
#include "engine/world/world_view.h"
#include "events/api/CoopRaceRewards.h"
#include "events/api/DareDiriReductionReward.h"
#include "events/api/LeaderboardReward.h"
#include "events/api/PetRaceRewards.h"
#include "events/lte/event_player.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/camera/WorldRenderingPause.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/ChestMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/screen/ChestRenderTextureController.h"
#include "rewards/ui/screen/StageMotions.h"
#include "support/ads.h"
#include "ui/panels/UIPanelService.h"
#include "ui/settings/UISettings.h"

namespace {
constexpr PanelID rewardScreenId = TollmarkPanelIds::POPUP_MULTIREWARDS;

struct RewardScreen : testing::Test, LivingObject {
    Driver game{{.level = 12}};
    std::vector<int> finished;
    ~RewardScreen() override { end(); }

    void show(RewardResultsList results, int number = 1) {
        publish(UIShowMultiRewardPopupEvent{.AllResults = std::move(results),
                                            .OnFinished = callback([this, number] { finished.push_back(number); })});
    }
    void tapAfter(double seconds) {
        game.wait(seconds);
        game.tapScreen(Screen::current().size() / 2);
    }
    std::string text(std::string_view path) { return game.text(rewardScreenId, path); }
    float alpha(std::string_view path) { return game.find(rewardScreenId, path).get<CanvasGroup>()->alpha(); }
    int copiesOf(const char* card) { return game.service<CardService>().GetCardInstance(card)->CardAmount(); }
    // Returns the card shown at `path`, the copies won and the new total, such as "FudgeCard +2 = 7".
    std::string cardAt(std::string_view path) {
        const CardUI* tile = game.find(rewardScreenId, path).getBelow<CardUI>(false);
        if (!tile) return "no card";
        return format("{} +{} = {}", tile->Card()->CardID(), tile->GetTempAmountRewarded(), tile->GetCurrentAmount());
    }
    bool isChestDrawn() { return game.service<ChestRenderTextureController>().Texture().object().activeInHierarchy(); }
    bool isWorldDrawn() { return game.service<CameraController>().WorldCamera->enabled(); }
};
}  // namespace

TEST_F(RewardScreen, AChestGivesCurrenciesThenCardsByRarityAndLeadsBackToWhereThePlayerWas) {
    const auto& swipes = game.record<ChestOpeningCardSwipeEvent>();
    const auto& opened = game.record<UIChestPopupChestOpenedEvent>();
    const auto& closed = game.record<OnMultiRewardPopupClosedEvent>();
    const int plain = copiesOf("FudgeCard"), rare = copiesOf("FudgeStandCard");
    const GameStateHold shop(GameStateTypes::Store);
    using enum CurrencyTypes;
    show({grantedChest(lootOf({{Gem, 12.5}, {Gold, 0}, {Elixir, 1233.5}}, {{"FudgeStandCard", 2}, {"FudgeCard", 9}}))});
    tapAfter(0.15);
    game.wait(1);
    EXPECT_TRUE(opened.empty()) << "it had not dropped yet";
    EXPECT_EQ(text("Name/Banner"), "Golden Chest");
    EXPECT_FALSE(isWorldDrawn());

    tapAfter(0);
    game.wait(0.8);
    EXPECT_EQ(text("Revealed"), "Gems");
    EXPECT_EQ(text("Remaining"), "3");
    tapAfter(0);
    tapAfter(0.1);  // during the next reward's entrance animation
    game.wait(0.6);
    EXPECT_EQ(cardAt("Revealed"), format("FudgeCard +9 = {}", plain + 9));
    EXPECT_EQ(text("Rarity"), "Common!");
    SceneObject& card = game.find(rewardScreenId, "Revealed").getBelow<CardUI>(false)->object();
    EXPECT_TRUE(card.child("Face")->active() && !card.child("Back")->active());
    game.wait(1);
    EXPECT_TRUE(card.child("Face/Bar")->getBelow<Label>()->text().starts_with(format("{}/", plain + 9)));
    tapAfter(0);
    game.wait(0.6);
    EXPECT_EQ(cardAt("Revealed"), format("FudgeStandCard +2 = {}", rare + 2));
    EXPECT_EQ(alpha("Remaining"), 0);
    std::vector<std::pair<int, int>> sounds;
    for (const auto& each : swipes) sounds.emplace_back(each.Rarity, each.Sequence);
    EXPECT_EQ(sounds, (decltype(sounds){{5 + int(Gem), 0}, {5 + int(Elixir), 1}, {0, 2}, {2, 3}}));

    tapAfter(0);
    tapAfter(0.4);  // too early to close the summary, whose tiles are still appearing
    game.wait(1.5);
    EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), GameStateTypes::ChestRewardSummary);
    const auto& tiles = game.find(rewardScreenId, "Summary/Window/Tiles").children();
    ASSERT_EQ(tiles.size(), 4u);
    for (const SceneObject* tile : tiles) EXPECT_TRUE(tile->active() && tile->get<CanvasGroup>()->alpha() == 1);
    tiles[0]->name = "First";
    tiles[1]->name = "Second";
    EXPECT_EQ(text("First/Currency/Amount"), "+12");
    EXPECT_EQ(text("Second/Currency/Amount"), "+1,234");
    EXPECT_TRUE(finished.empty());
    tapAfter(0);
    game.waitUntilGone(rewardScreenId);
    EXPECT_EQ(finished, std::vector{1});
    EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), GameStateTypes::Store);
    EXPECT_TRUE(isWorldDrawn());
    EXPECT_EQ(closed.size(), 1u) << "offers and the last gate wait for it";
    EXPECT_FALSE(isChestDrawn());
}

TEST_F(RewardScreen, AFastFingerIsThroughFiveRewardsWithinFourSecondsOfTheGame) {
    using enum CurrencyTypes;
    show({grantedChest(lootOf({{Gem, 5}, {Elixir, 5}}, {{"FudgeCard", 1}, {"BootCard", 1}, {"HatCard", 1}}))});
    for (const double end = game.time() + 4; game.time() < end && finished.empty();) tapAfter(0.1);
    EXPECT_EQ(finished, std::vector{1});
}

TEST_F(RewardScreen, OnlyTheGreatestOfSeveralChestsGivesItsRewardsOneByOne) {
    const auto chest = [](int gems, ChestTypes type) {
        return grantedChest(lootOf({{CurrencyTypes::Gem, gems}}, {{"FudgeCard", 1}}), type);
    };
    using enum ChestTypes;
    const auto& swipes = game.record<ChestOpeningCardSwipeEvent>();
    size_t seen = 0;
    for (const bool areLaidOut : {false, true}) {
        publish(UIShowMultiRewardPopupEvent{.AllResults = {chest(1, Iron), chest(2, Golden), chest(3, Golden)},
                                            .LaysChestsOut = areLaidOut});
        game.waitFor(rewardScreenId);
        int summaries = 0;
        while (game.shows(rewardScreenId)) {
            game.wait(1.6);
            summaries += alpha("Summary") == 1;
            tapAfter(0);
            game.wait(0.4);
        }
        EXPECT_EQ(summaries, 3);
        EXPECT_EQ(swipes.size() - seen, areLaidOut ? 0u : 2u);
        seen = swipes.size();
    }
}

// Repeated taps fast-forward the summary. It then stays open for a moment, so that the player can read it.
TEST_F(RewardScreen, TheSummaryHurriesWithATapAndThenRestsForAMoment) {
    show({grantedChest(lootOf({}, {{"FudgeCard", 1}, {"BootCard", 1}, {"HatCard", 1}}))});
    const auto isComplete = [&] {
        const auto& tiles = game.find(rewardScreenId, "Summary/Window/Tiles").children();
        return tiles.size() == 3 &&
               std::ranges::all_of(tiles, [](auto* tile) { return tile->template get<CanvasGroup>()->alpha() == 1; });
    };
    double begun = 0, seen = 0;
    for (const double end = game.time() + 10; game.time() < end && finished.empty();) {
        tapAfter(0.1);
        if (begun == 0 && alpha("Summary") > 0) begun = game.time();
        if (isComplete() && seen == 0) seen = game.time();
    }
    EXPECT_LT(seen - begun, 0.45);
    EXPECT_GT(game.time() - seen, 0.8);
    EXPECT_LT(game.time() - seen, 1.5);
}

TEST_F(RewardScreen, WhatIsLaidOutStaysInSightWhenTheWindowShrinks) {
    const auto chest = grantedChest(lootOf({{CurrencyTypes::Gem, 5}, {CurrencyTypes::Elixir, 5}},
                                           {{"FudgeCard", 1}, {"BootCard", 1}, {"HatCard", 1}, {"BellCard", 1}}));
    for (const auto& [results, board] :
         {std::pair(RewardResultsList{chest}, "Summary/Window/Tiles"),
          {HaulResults::CombineMany(RewardResultsList(11, chest)), "Window/Room/Tiles"}}) {
        Screen::current().resize({1920, 1080});
        publish(UIShowMultiRewardPopupEvent{.AllResults = results, .LaysChestsOut = true});
        game.waitFor(rewardScreenId);
        if (results.front() == chest) tapAfter(1);
        game.wait(2);
        const auto& tiles = game.find(rewardScreenId, board).children();
        ASSERT_EQ(tiles.size(), 6u) << board;
        const auto ends = [&] {
            const Rectangle &first = *tiles.front()->rectangle(), &last = *tiles.back()->rectangle();
            return std::pair(first.toScreen(first.rect().corner(0)).x, last.toScreen(last.rect().corner(2)).x);
        };
        EXPECT_GT(ends().second - ends().first, 960) << board;
        Screen::current().resize({960, 1080});
        game.wait(0.1);
        for (const SceneObject* tile : tiles) {
            const Rectangle& area = *tile->rectangle();
            EXPECT_GE(area.toScreen(area.rect().corner(0)).x, 0) << board;
            EXPECT_LE(area.toScreen(area.rect().corner(2)).x, 960) << board;
        }
        tapThroughRewards(game);
    }
}

TEST_F(RewardScreen, InAWideWindowARewardComesFromBeyondItsEdge) {
    Screen::current().resize({1920, 1080});
    show({grantedChest(lootOf({{CurrencyTypes::Gem, 5}}, {}))});
    game.waitFor(rewardScreenId);
    SlideParent& stage = *game.find(rewardScreenId).getBelow<SlideParent>(false);
    stage.SlideIn();
    const Rectangle& area = Rectangle::of(stage.object());
    EXPECT_GE(area.toScreen(area.rect().corner(0)).x, 1920);
}

TEST_F(RewardScreen, OneBounceVibratesOnceHoweverOftenTheModelHasServed) {
    const auto& pulses = HapticsService::Bridge->Recorded();
    for (int i = 0; i < 3; ++i) {
        show({grantedChest({})});
        const size_t before = pulses.size();
        game.wait(2);
        EXPECT_EQ(pulses.size() - before, 1u) << "chest " << i;
        tapThroughRewards(game);
    }
}

TEST_F(RewardScreen, RequestsWaitTheirTurnAndCountOnFromEachOther) {
    const auto& ended = game.record<UIMultiRewardChestFinishedEvent>();
    const int before = copiesOf("FudgeCard");
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = {grantedChest(lootOf({}, {{"FudgeCard", 2}})), grantedCard("FudgeCard", 3)},
        .IAPId = "basket",
        .OnFinished = callback([this] {
            finished.push_back(1);
            show({gemsResult(1500)}, 4);
        })});
    show({grantedCard("FudgeCard", 4)}, 2);
    show({}, 3);
    tapAfter(0.6);
    game.wait(0.6);
    EXPECT_EQ(cardAt("Revealed"), format("FudgeCard +2 = {}", before + 2));
    tapAfter(0);
    tapAfter(2);
    game.wait(0.5);
    EXPECT_EQ(cardAt("CardStage"), format("FudgeCard +3 = {}", before + 5));
    EXPECT_FALSE(isChestDrawn()) << "it has left";
    EXPECT_TRUE(finished.empty());
    tapAfter(0);
    game.wait(1);
    EXPECT_EQ(cardAt("CardStage"), format("FudgeCard +4 = {}", before + 9));
    tapAfter(0);
    game.wait(1);
    EXPECT_EQ(text("CurrencyStage/Tile/Currency/Amount"), "+1,500");
    EXPECT_EQ(alpha(""), 1);
    tapThroughRewards(game);
    EXPECT_EQ(finished, (std::vector{1, 2, 3, 4}));
    ASSERT_EQ(ended.size(), 3u);
    EXPECT_EQ(ended[0].MultiRewardData.IAPId, "basket");
}

static std::shared_ptr<RewardResults> firstPlace() {
    const auto prize = std::make_shared<RewardLeaderboard>();
    prize->FirstRewardData.RewardData = std::make_shared<RewardCurrency>(CurrencyTypes::Elixir, 100);
    prize->SecondRewardData = prize->FirstRewardData;
    const auto place = MakeResults<LeaderboardRewardResults>(prize);
    place->BracketType = LeaderboardBracketTypes::First;
    place->PlayerLeaderboardPosition = 1;
    return place;
}

TEST_F(RewardScreen, InAWideWindowTheBoardsStandAboveTheTitles) {
    const std::pair<std::shared_ptr<RewardResults>, const char*> cases[] = {
        {CardUnlockingRewardResults::Of("LollipopCard"), "Unlock/Title"},
        {resultOf(RewardTypes::VizeDozid), "VizeDozid/Title"},
        {firstPlace(), "LeaderboardResult/Heading"}};
    Screen::current().resize({1920, 1080});
    for (const auto& [result, title] : cases) {
        publish(UIShowMultiRewardPopupEvent{
            .AllResults = {result}, .SourceName = LocID("RewardScreen_LastTime"), .SourceIcon = "gift"});
        game.wait(3);
        const Rectangle& board = Rectangle::of(game.find(rewardScreenId, "Boards/Source"));
        const Rectangle& below = Rectangle::of(game.find(rewardScreenId, title));
        EXPECT_GT(board.toScreen(board.rect().corner(0)).y, below.toScreen(below.rect().corner(2)).y) << title;
        tapThroughRewards(game);
    }
}

TEST_F(RewardScreen, EveryRequestIsFinishedOnceWhateverItHolds) {
    const auto items = resultOf<RewardConsumable, ConsumableRewardResults>();
    const struct {
        const char* what;
        std::shared_ptr<RewardResults> result;
        size_t swipes;
        const char* error = nullptr;
    } cases[] = {
        {"a card", grantedCard("BootCard", 1), 1},
        {"scaled", resultOf<RewardCurrencyWithStageScaling, CurrencyRewardWithStageScalingResults>(), 1},
        {"items", items, 1},
        {"a shorter wait", resultOf<RewardDareDiriReduction>(), 1},
        {"a worker", workerResult(3), 0},
        {"a worker without a look", workerResult(500), 0},
        {"an unlock", CardUnlockingRewardResults::Of("LollipopCard"), 0},
        {"an empty chest", grantedChest({}), 0},
        {"no ads", resultOf(RewardTypes::RemoveAds), 0},
        {"a leaderboard", firstPlace(), 0},
        {"an unknown Wumble", resultOf<RewardSpecificMetaWumble>(), 0, "no Wumble 0"},
        {"no presentation", resultOf(RewardTypes::TimeSkip), 0, "TimeSkip has no presentation"},
        {"no card to draw", resultOf<RewardCard, CardRewardResults>(), 0, "no card ''"},
        {"an unknown unlock", CardUnlockingRewardResults::Of("Nothing"), 0, "no card 'Nothing'"},
        {"an unknown card in a chest", chestResult(lootOf({}, {{"Lost", 1}, {"BootCard", 1}}), ChestTypes::Iron), 1,
         "no card 'Lost'"},
    };
    const auto& swipes = game.record<ChestOpeningCardSwipeEvent>();
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        if (each.error) game.expectError(each.error);
        const size_t before = swipes.size();
        finished.clear();
        show({each.result, gemsResult(5)});
        tapThroughRewards(game);
        game.wait(0.5);
        EXPECT_EQ(swipes.size() - before, each.swipes + 1);
        EXPECT_EQ(finished, std::vector{1});
        EXPECT_EQ(game.whatIsHeld(), "");
    }
}

TEST_F(RewardScreen, WithNothingThatCanBeShownItClosesWhileItOpens) {
    game.expectError("no card ''");
    show({resultOf<RewardCard, CardRewardResults>()}, 1);
    show({resultOf<RewardCard, CardRewardResults>()}, 2);
    game.wait(1);
    EXPECT_EQ(finished, (std::vector{1, 2}));
    EXPECT_TRUE(isWorldDrawn());
    EXPECT_EQ(game.whatIsHeld(), "");
}

TEST_F(RewardScreen, WhatIsNotShownLeavesTheCameraAlone) {
    const auto& closed = game.record<OnMultiRewardPopupClosedEvent>();
    const WorldRenderingPause tab(game.service<CameraController>());
    show({}, 1);
    UISettings::DebugSkipAllRewardSequences = true;
    show({gemsResult(5)}, 2);
    EXPECT_EQ(finished, (std::vector{1, 2}));
    EXPECT_EQ(closed.size(), 2u);
    EXPECT_FALSE(game.shows(rewardScreenId));
    EXPECT_FALSE(isWorldDrawn());
}

TEST_F(RewardScreen, ClosedFromOutsideItFinishesAllRequests) {
    show({grantedChest(lootOf({}, {{"FudgeCard", 2}}))}, 1);
    show({gemsResult(5)}, 2);
    tapAfter(0.6);
    game.wait(0.45);
    game.service<UIPanelService>().Hide(rewardScreenId);
    game.wait(0.5);
    EXPECT_EQ(finished, (std::vector{1, 2}));
    EXPECT_EQ(game.whatIsHeld(), "");
}

TEST_F(RewardScreen, AVideoDoublesAChestOnceAndOneThatIsClosedGivesNothing) {
    for (const bool isClosed : {true, false}) {
        const double gems = game.wallet(CurrencyTypes::Gem);
        const int copies = copiesOf("FudgeCard"), times = isClosed ? 1 : 2;
        publish(UIShowMultiRewardPopupEvent{
            .AllResults = {grantedChest(lootOf({{CurrencyTypes::Gem, 7}}, {{"FudgeCard", 2}}))}, .HasAdOffer = true});
        for (int i = 0; i < 3; ++i) tapAfter(0.6);
        tapAfter(2);  // a tap beside the video offer does not dismiss it
        game.tap(rewardScreenId, "Video/Ready");
        isClosed ? closeAdEarly(game) : watchAd(game);
        game.wait(2);
        EXPECT_EQ(cardAt("Summary/Window/Tiles"), format("FudgeCard +{} = {}", 2 * times, copies + 2 * times));
        EXPECT_EQ(game.sees(rewardScreenId, "Offer"), isClosed);
        tapThroughRewards(game);
        game.restart();
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 7 * times);
        EXPECT_EQ(copiesOf("FudgeCard"), copies + 2 * times);
    }
}

TEST_F(RewardScreen, WhoIsCutShortAfterTheVideoIsShownTheDoubledChest) {
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = {grantedChest(lootOf({{CurrencyTypes::Gem, 7}}, {{"FudgeCard", 2}}))}, .HasAdOffer = true});
    for (int i = 0; i < 3; ++i) tapAfter(0.6);
    game.wait(2);
    game.tap(rewardScreenId, "Video/Ready");
    watchAd(game);
    game.wait(0.5);
    game.kill();
    game.start();
    game.waitFor(rewardScreenId);
    ChestLoot chest = dynamic_cast<const ChestRewardResults&>(*screens.back().AllResults.at(0));
    EXPECT_EQ(chest.CurrencyRewards[CurrencyTypes::Gem], 14);
    EXPECT_EQ(chest.AllCards(), (std::vector<CardCopies>{{"FudgeCard", 4}}));
}

TEST(RewardScreenOfAnEvent, DoublesAChestOfTheMainGameThere) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    const auto copies = [&] { return game.service<CardService>().GetCardInstance("FudgeCard", true)->CardAmount(); };
    const int before = copies();
    const ChestLoot loot = lootOf({}, {{"FudgeCard", 2}});
    ChestFactory::GrantLoot(loot, /*forceMainGame*/ true, false);
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = {chestResult(loot, ChestTypes::Golden)}, .ForceMainGame = true, .HasAdOffer = true});
    tapForVideo(game);
    watchAd(game);
    tapThroughRewards(game);
    EXPECT_EQ(copies(), before + 4);
}

TEST(RewardScreenOfAnEvent, SaysWhatWaitsAtHome) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    const auto currency = [](CurrencyTypes type) {
        const auto result = MakeResults<CurrencyRewardResults>(std::make_shared<RewardCurrency>(type, 5));
        result->Amount = 5;
        return result;
    };
    const struct {
        const char* what;
        std::shared_ptr<RewardResults> result;
        bool waits;
    } cases[] = {
        {"elixir", currency(CurrencyTypes::Elixir), true},
        {"gems", currency(CurrencyTypes::Gem), false},
        {"a card", grantedCard("FudgeCard", 2), true},
        {"the king", resultOf(RewardTypes::VizeDozid), true},
        {"a chest", chestResult(lootOf({{CurrencyTypes::Gem, 7}}, {{"FudgeCard", 2}}), ChestTypes::Golden), true},
    };
    for (const bool forMainGame : {true, false}) {
        for (const auto& each : cases) {
            SCOPED_TRACE(each.what);
            publish(UIShowMultiRewardPopupEvent{.AllResults = {each.result}, .ForceMainGame = forMainGame});
            game.wait(1);
            const float home = game.find(rewardScreenId, "Boards/Home").get<CanvasGroup>()->alpha();
            EXPECT_EQ(home, each.waits && forMainGame ? 1 : 0);
            if (home > 0) game.picture(format("home-{}", each.what));
            tapThroughRewards(game);
        }
    }
}

TEST_F(RewardScreen, TheNextRewardCountsOnFromADoubledChest) {
    const int copies = copiesOf("FudgeCard");
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = {grantedChest(lootOf({}, {{"FudgeCard", 2}})), grantedCard("FudgeCard", 3)}, .HasAdOffer = true});
    for (int i = 0; i < 2; ++i) tapAfter(0.6);
    game.wait(2);
    game.tap(rewardScreenId, "Video/Ready");
    watchAd(game);
    tapAfter(2);
    game.wait(0.5);
    EXPECT_EQ(cardAt("CardStage"), format("FudgeCard +3 = {}", copies + 7));
}

TEST_F(RewardScreen, AnUnlockedCardLosesItsLockAndWaitsForATap) {
    show({CardUnlockingRewardResults::Of("LollipopCard")});
    game.wait(0.15);
    EXPECT_TRUE(game.sees(rewardScreenId, "Unlock/Stand/Card/Face/Locked"));
    game.wait(2);
    EXPECT_FALSE(game.sees(rewardScreenId, "Unlock/Stand/Card/Face/Locked"));
    EXPECT_TRUE(finished.empty());
    tapAfter(0);
    game.waitUntilGone(rewardScreenId, 1);
}

TEST_F(RewardScreen, AnUnlockedCardSaysWhetherItIsFoundOrIsYetToBe) {
    for (const auto& [card, title] : {std::pair("LollipopCard", "New card to find!"), {"FudgeCard", "New card!"}}) {
        SCOPED_TRACE(card);
        const bool isOwned = game.service<CardService>().GetCardInstance(card)->OwnsCard();
        show({CardUnlockingRewardResults::Of(card)});
        game.wait(2);
        EXPECT_EQ(text("Unlock/Title"), title);
        EXPECT_EQ(game.sees(rewardScreenId, "Unlock/Stand/Card/Face/NotFound"), !isOwned);
        EXPECT_EQ(game.sees(rewardScreenId, "Unlock/Stand/Card/Face/Bar"), isOwned);
        tapAfter(0);
        game.waitUntilGone(rewardScreenId, 1);
    }
}

TEST_F(RewardScreen, AChestGoesWithItsLevel) {
    show({grantedChest(lootOf({{CurrencyTypes::Gem, 5}}, {}))});
    game.wait(1);
    EXPECT_TRUE(isChestDrawn());
    const auto& ended = game.record<CurrentLevelDestroyedEvent>();
    publish(LoadMiningGameEvent());
    game.waitUntil("the end of the level", [&] { return !ended.empty(); });
    EXPECT_FALSE(isChestDrawn());
    game.waitUntilGone(TollmarkPanelIds::SPLASH_SCREEN);
}

TEST_F(RewardScreen, AKillInTheMiddleLosesNothingAndTheRestIsSummedUp) {
    const double before = game.wallet(CurrencyTypes::Elixir);
    publish(GrantChestEvent{{.ChestType = ChestTypes::Royal, .ProgressionLevel = 12}});
    const double granted = game.wallet(CurrencyTypes::Elixir);
    EXPECT_GT(granted, before);
    tapAfter(0.6);
    tapAfter(0.6);
    game.kill();
    for (const bool isUnseen : {true, false}) {
        game.start();
        game.wait(1);
        EXPECT_EQ(game.shows(rewardScreenId), isUnseen);
        if (isUnseen) {
            tapAfter(1);
            game.wait(2);
            game.picture("summary");
            tapAfter(0.5);
            game.waitUntilGone(rewardScreenId, 2);
        }
        EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), granted);
        game.close();
    }
}

TEST_F(RewardScreen, WhatAClosedWindowHidesIsShownAtTheNextStart) {
    const auto items = MakeResults<ConsumableRewardResults>(std::make_shared<RewardConsumable>(ElementId(41010), 3));
    items->VariantIds = {ElementId(41010)};
    items->Quantities = {3};
    const auto king = MakeResults<RewardResults>(std::make_shared<RewardVizeDozid>(240));
    // This reward is not shown again, because the player can see it on the battle pass screen.
    const auto premiumPass = resultOf(RewardTypes::PremiumBattlePass);
    const auto bombs = MakeResults<RewardResults>(std::make_shared<RewardDareDiriReduction>(60));
    const auto noAds = resultOf(RewardTypes::RemoveAds);
    const auto& requests = game.record<UIShowMultiRewardPopupEvent>();
    for (const bool isKilled : {true, false}) {
        show({grantedCard("FudgeCard", 2), gemsResult(15), items, king, bombs, noAds, premiumPass});
        game.wait(0.2);
        isKilled ? game.kill() : game.close();
        game.start();
        game.backToLevel();
        ASSERT_EQ(requests.size(), 2u);
        const RewardResultsList& again = requests.at(1).AllResults;
        ASSERT_EQ(again.size(), 6u);
        EXPECT_EQ(again[0]->GetRewardType<RewardSpecificCard>()->CardAmount, 2);
        EXPECT_EQ(again[1]->GetRewardType<RewardCurrency>()->Amount, 15);
        EXPECT_EQ(again[2]->GetRewardType<RewardConsumable>()->Count, 3);
        EXPECT_EQ(again[3]->GetRewardType<RewardVizeDozid>()->MinsToReward, 240);
        EXPECT_EQ(again[4]->GetRewardType<RewardDareDiriReduction>()->MinsToReward, 60);
        EXPECT_EQ(again[5]->RewardGiven->RewardType(), RewardTypes::RemoveAds);
        game.restart();
        game.backToLevel();
        EXPECT_EQ(requests.size(), 2u) << "once is enough";
        const_cast<std::vector<UIShowMultiRewardPopupEvent>&>(requests).clear();
    }
}

TEST_F(RewardScreen, BoardsSayWhatEachRewardWasWonWith) {
    const auto bone = resultOf<RewardPetRaaceBone, PetRaceBoneRewardedResults>();
    bone->ShowBoneReward = true;
    bone->BoneCounter = 4;
    const auto group = resultOf<RewardCoopRaceGroup, CoopRaceGroupRewardResults>();
    group->AllEarnedRewards = {{100, gemsResult(1)}, {250, gemsResult(2)}};
    const auto place = resultOf<RewardCoopRaceLeaderBoard, CoopRaceLeaderBoardRewardResults>();
    place->Placement = LeaderboardBracketTypes::Second;
    const auto gems = gemsResult(5);
    const std::pair<UIShowMultiRewardPopupEvent, std::vector<std::string>> cases[] = {
        {{.AllResults = {bone, gems, gems}}, {"Bones 5", "Bones 6"}},
        {{.AllResults = {gems, gems, firstPlace(), gems}, .ShowFlagsCounter = true, .FlagCounterStart = 3},
         {"Flags 3", "Flags 4", "", "Leaderboard "}},
        {{.AllResults = {group, gems, gems, place, gems}},
         {"", "RaceGroup 100", "RaceGroup 250", "RacePlace 2nd place"}},
    };
    for (const auto& [request, expected] : cases) {
        publish(request);
        for (const std::string& board : expected) {
            game.wait(0.6);
            std::string shown;
            for (const SceneObject* each : game.find(rewardScreenId, "Boards").children()) {
                if (each->get<CanvasGroup>()->alpha() > 0) shown += each->name + " " + text(each->name + "/Value");
            }
            EXPECT_EQ(shown, board);
            tapAfter(0);
        }
        game.waitUntilGone(rewardScreenId);
    }
}

TEST(RewardScreenContent, AChestWhoseModelFailsIsSkipped) {
    Driver game({.content = {{"views/chests/Iron.json", "{ broken"}}});
    game.expectError("Iron");
    const auto& swipes = game.record<ChestOpeningCardSwipeEvent>();
    const auto& ended = game.record<UIMultiRewardChestFinishedEvent>();
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = {grantedChest(lootOf({{CurrencyTypes::Gem, 1}}, {}), ChestTypes::Iron), gemsResult(5)}});
    tapThroughRewards(game);
    EXPECT_EQ(swipes.size(), 1u);
    EXPECT_EQ(ended.size(), 1u);
}

TEST(UnseenRewards, OfAChestIncludeACardThatAnUpdateHasRenamed) {
    Driver game(
        {.level = 4,
         .save =
             [](AccountData& account) {
                 account.MainCampaignData->UnseenRewards->Rewards.emplace_back(UnseenRewardData{
                     .ChestType = ChestTypes::Iron, .Contents = {SerializeReward(RewardSpecificCard("Axe", 3))}});
             },
         .prepare = [](Scope&) { Asset<CardData>("GameData/rewards/cards/PickCard")->BackupCardIDs = {"Axe"}; }});
    const auto& presented = game.record<UIShowMultiRewardPopupEvent>();
    game.restart();
    game.waitFor(rewardScreenId);
    const auto chest = std::dynamic_pointer_cast<ChestRewardResults>(presented.back().AllResults.at(0));
    ASSERT_TRUE(chest);
    EXPECT_EQ(chest->AllCards().size(), 1u);
}

TEST(UnseenRewards, OfAnOldSaveAreStillShownOnce) {
    Driver game({.level = 4, .save = [](AccountData& account) {
                     account.MainCampaignData->FreeChestData->OldUnseenRewards.emplace_back(
                         UnseenRewardData{.Contents = {SerializeReward(RewardCurrency(CurrencyTypes::Gem, 7))}});
                 }});
    for (const bool isUnseen : {true, false}) {
        game.wait(2);
        EXPECT_EQ(game.shows(rewardScreenId), isUnseen);
        game.backToLevel();
        game.restart();
    }
}
