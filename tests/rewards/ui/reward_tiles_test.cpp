#include <gtest/gtest.h>

#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/RewardData.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/ui/CurrencyUIReward.h"
#include "rewards/ui/WorkerUIReward.h"
#include "support/driver.h"
#include "ui/rigs/CharacterImage.h"

namespace {
struct RewardTiles : testing::Test {
    Driver game;

    template <class Tile>
    Tile& add(const char* address, const char* name, Vec2 place) {
        SceneObject& hud = game.find(TollmarkPanelIds::HUD);
        SceneObject& tile = spawn(address, hud.scope(), &hud);
        tile.name = name;
        tile.rectangle()->setAnchoredPosition(place);
        return *tile.get<Tile>();
    }
    std::string text(std::string_view path) { return game.text(TollmarkPanelIds::HUD, path); }
};
}  // namespace

TEST_F(RewardTiles, ShowTheWorkerThatWouldComeNow) {
    auto& tile = add<WorkerUIReward>("rewards/WorkerReward", "Tile", {});
    const CharacterImage& image = *tile.object().getBelow<CharacterImage>();
    tile.object().setActive(false);
    tile.SetWorkerReward(RewardWorker(3));
    game.frame();
    EXPECT_FALSE(image.Rig());
    tile.object().setActive(true);
    game.frame();
    EXPECT_TRUE(image.Rig());
    EXPECT_EQ(text("Tile/Name"), "Level 4");

    auto& workers = game.service<WorkerFactory>();
    workers.CurrentWorkforceData()->SpawnerLevelIndex = 1;
    workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, {0, 0}, -1, true);
    EXPECT_EQ(text("Tile/Name"), "Level 5");
    tile.SetWorkerReward(RewardWorker(-5));
    EXPECT_EQ(text("Tile/Name"), "Level 1");
    tile.SetWorkerReward(RewardWorker(500));
    EXPECT_EQ(text("Tile/Name"), "Level 502");
    EXPECT_FALSE(image.Rig()) << "nobody looks like that";
}

TEST_F(RewardTiles, ShowCurrenciesAndItems) {
    auto& single = add<CurrencyUIReward>("rewards/CurrencyReward", "Single", {-250, 400});
    auto& two = add<MultiCurrencyRewardUI>("rewards/TwoCurrencyRewards", "Two", {200, 400});
    single.SetCurrencyData(LocID("CardStat_Gold"), "gold", "+1,250");
    two.AllCurrencies[0]->SetCurrencyData(LocID("CardStat_Gold"), "gold", "+80");
    two.AllCurrencies[1]->SetConsumableData(
        {.IsValid = true, .Title = LocID("TimeSkip_Title"), .Description = "1h", .Quantity = 3, .Icon = "time_skip"});
    EXPECT_EQ(text("Single/Name") + text("Single/Amount"), "Gold+1,250");
    EXPECT_EQ(text("Two/First/Name") + text("Two/First/Amount"), "Gold+80");
    EXPECT_EQ(text("Two/Second/Name") + text("Two/Second/Amount"), "Time Skip1hx3");
    EXPECT_EQ(single.object().child("Icon")->get<Image>()->sprite(), "gold");
    EXPECT_EQ(two.object().child("Second/Icon")->get<Image>()->sprite(), "time_skip");

    // These workers with different hats are only for the screenshot.
    for (int i = 0; i < 6; ++i) {
        const Vec2 place{float(i % 3 - 1) * 320, i < 3 ? 20.f : -340.f};
        add<WorkerUIReward>("rewards/WorkerReward", "Worker", place)
            .SetWorkerReward(RewardWorker(i * 9 / 2 + i / 4 * 10));
    }
    game.wait(0.3);
    game.picture("RewardTiles");
}
