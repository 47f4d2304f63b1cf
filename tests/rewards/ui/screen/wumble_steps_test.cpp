// Tests how the reward screen shows Wumbles. The collections module provides these parts of the screen.
#include <gtest/gtest.h>

#include <algorithm>

#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/ui/wumbles/MetaWumbleUI.h"
#include "collections/wumbles/wumble_player.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/screen/reward_screen.h"

// The Wumble Tuppet had 3 of 5 copies. The save already includes three more, so Tuppet is active, with one copy to
// spare. The screen then shows the three copies one by one.
TEST(RewardScreenWumbles, OneWakesRightAfterTheCopyThatPaysForIt) {
    Driver game(wumbles::player(4, {{wumbles::Tuppet, 1, 1}}));
    const auto& reveals = game.record<MagicWumbleRevealAudioTriggerEvent>();
    ChestLoot loot;
    loot.MetaWumbleRewards[MetaWumbleRarityTypes::Rare] = {{wumbles::Tuppet, 1}};
    const auto alone = MakeResults<RewardResults>(std::make_shared<RewardSpecificMetaWumble>(wumbles::Tuppet, 1));
    for (const auto& copy : {std::shared_ptr<RewardResults>(alone), chestResult(loot, ChestTypes::MagicWumbleSmall)}) {
        publish(UIShowMultiRewardPopupEvent{.AllResults = {copy, copy, copy}});
        std::vector<std::string> steps;
        const auto see = [&](const std::string& step) {
            if (std::ranges::count(steps, step) == 0) steps.push_back(step);
        };
        std::string ribbon;
        const size_t revealsBefore = reveals.size();
        for (int taps = 0; taps < 60 && game.shows(TollmarkPanelIds::POPUP_MULTIREWARDS); ++taps) {
            game.wait(1.6);  // until the copies have been counted up
            if (reveals.size() > revealsBefore) see("wakes");
            for (const MetaWumbleUI* card :
                 game.find(TollmarkPanelIds::POPUP_MULTIREWARDS).allBelow<MetaWumbleUI>(false)) {
                if (card->object().parent()->parent()->name != "Tiles")  // ignore the summary
                    see(format("{} {}", card->ForceUnOwnedState ? "asleep" : "awake", card->GetCurrentAmount()));
            }
            if (game.sees(TollmarkPanelIds::POPUP_MULTIREWARDS, "Rarity/Title"))
                ribbon = game.find(TollmarkPanelIds::POPUP_MULTIREWARDS, "Rarity/Title").get<Image>()->sprite();
            if (game.shows(TollmarkPanelIds::POPUP_MULTIREWARDS)) tapRewardScreen(game);
        }
        EXPECT_EQ(steps, (std::vector<std::string>{"asleep 4", "asleep 5", "wakes", "awake 1"}));
        EXPECT_EQ(reveals.size(), revealsBefore + 1);
        if (copy != alone) EXPECT_EQ(ribbon, "title_blue") << "like a card's that is as rare";
    }
}

TEST(RewardScreenWumbles, OneThatWakesIsSeenHoweverFastOneTaps) {
    Driver game(wumbles::player(4, {}));
    ChestLoot loot;
    loot.MetaWumbleRewards[MetaWumbleRarityTypes::Rare] = {{wumbles::Tuppet, 5}};
    publish(UIShowMultiRewardPopupEvent{.AllResults = {grantedChest(loot, ChestTypes::MagicWumbleSmall)}});
    game.waitUntil("the reward screen", [&] { return game.shows(TollmarkPanelIds::POPUP_MULTIREWARDS); });
    double seen = 0;
    for (const double end = game.time() + 60; game.shows(TollmarkPanelIds::POPUP_MULTIREWARDS);) {
        ASSERT_LT(game.time(), end);
        const double before = game.time();
        const bool isSeen = game.sees(TollmarkPanelIds::POPUP_MULTIREWARDS, "Revealed/Name");
        tapRewardScreen(game);
        if (isSeen) seen += game.time() - before;
    }
    EXPECT_GT(seen, 0.4);
}

TEST(RewardScreenWumbles, TheSummaryCountsTheCopiesThatHaveWokenOne) {
    Driver game(wumbles::player(4, {}));
    ChestLoot loot;
    loot.MetaWumbleRewards[MetaWumbleRarityTypes::Rare] = {{wumbles::Tuppet, 5}};
    publish(UIShowMultiRewardPopupEvent{.AllResults = {grantedChest(loot, ChestTypes::MagicWumbleSmall)}});
    const auto& state = game.service<GameStateService>();
    for (int taps = 0; taps < 60 && state.CurrentGameState() != GameStateTypes::ChestRewardSummary; ++taps) {
        game.wait(0.3);
        tapRewardScreen(game);
    }
    game.wait(2);
    const auto tiles = game.find(TollmarkPanelIds::POPUP_MULTIREWARDS).allBelow<MetaWumbleUI>(false);
    ASSERT_EQ(tiles.size(), 1u);
    EXPECT_FALSE(tiles[0]->ForceUnOwnedState);
    std::vector<std::string> texts;
    for (const Label* each : tiles[0]->object().allBelow<Label>(false)) texts.push_back(each->text());
    EXPECT_EQ(std::ranges::count(texts, "x5"), 1);
    EXPECT_EQ(std::ranges::count(texts, "5/5"), 1) << "they are what woke it, not the first of the next level";
    game.picture("summary");
}

TEST(RewardScreenWumbles, OneAlsoWakesOutOfAChestThatIsLaidOutAtOnce) {
    Driver game(wumbles::player(4, {}));
    const auto& reveals = game.record<MagicWumbleRevealAudioTriggerEvent>();
    ChestLoot loot;
    loot.MetaWumbleRewards[MetaWumbleRarityTypes::Rare] = {{wumbles::Tuppet, 5}};
    publish(UIShowMultiRewardPopupEvent{.AllResults = {grantedChest(loot, ChestTypes::MagicWumbleSmall)},
                                        .LaysChestsOut = true});
    tapThroughRewards(game);
    EXPECT_EQ(reveals.size(), 1u);
}

TEST(RewardScreenWumbles, TheFullestSummaryHasRoomForItsTiles) {
    std::vector<MetaWumbleSaveData> held;
    for (int id = 1501; id <= 1508; ++id) held.push_back({id, 1, 1});
    Driver game(wumbles::player(25, held));
    std::vector<CardCopies> cards;
    for (const CardInstance* card : game.service<CardService>().GetAllCards()) {
        // Add one card more than the summary shows.
        if (card->OwnsCard() && cards.size() < 9) cards.push_back({card->CardID(), 1234});
    }
    using enum CurrencyTypes;
    ChestLoot loot = lootOf({{Gem, 1}, {Elixir, 20}, {Gold, 300}, {Syrup, 4000}, {Trophy, 5}}, cards);
    for (const auto& each : held) loot.MetaWumbleRewards[MetaWumbleRarityTypes::Rare].push_back({each.ID, 1});
    publish(UIShowMultiRewardPopupEvent{.AllResults = {chestResult(loot, ChestTypes::Royal)}});
    game.waitFor(TollmarkPanelIds::POPUP_MULTIREWARDS);
    const SceneObject& grid = game.find(TollmarkPanelIds::POPUP_MULTIREWARDS, "Summary/Window/Tiles");
    for (int taps = 0; taps < 100 && grid.children().empty(); ++taps) {
        tapRewardScreen(game);
        game.wait(0.1);
    }
    game.wait(2.5);
    game.picture("summary");

    ASSERT_EQ(grid.children().size(), 21u);
    const Vec2 room = grid.rectangle()->size();
    for (const SceneObject* tile : grid.children()) {
        const Vec2 place = tile->rectangle()->anchoredPosition();
        const Vec2 size = tile->rectangle()->size() * tile->localScale().x;
        EXPECT_GT(size.x, 150);
        EXPECT_LE(2 * std::abs(place.x) + size.x, room.x);
        EXPECT_LE(2 * std::abs(place.y) + size.y, room.y);
        for (const SceneObject* other : grid.children()) {
            const Vec2 apart = other->rectangle()->anchoredPosition() - place;
            EXPECT_TRUE(other == tile || std::abs(apart.x) >= size.x || std::abs(apart.y) >= size.y);
        }
    }
    tapThroughRewards(game);
}
