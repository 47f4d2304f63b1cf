#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/InventorySaveData.h"
#include "rewards/RewardsInstaller.h"
#include "rewards/inventory/ConsumableService.h"
#include "rewards/inventory/InventoryLimitTestService.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"
#include "rewards/rewards_game.h"

namespace {
constexpr ElementId Skip5m = 41005, Skip10m = 41010, Skip30m = 41030, Skip2h = 41120, NoSuchItem = 5;

struct Inventory : RewardsTest {
    InventoryService& inventory() { return get<InventoryService>(); }
    std::string held() { return inventory().GetPlayerInventory()->Items.ToString(); }
};

// A fake item processor. `fault` selects how it fails.
struct TestProcessor : LivingObject, IConsumableProcessor {
    bool CanProcessRequest(const ConsumptionRequest&) const override {
        if (fault == "asking") throw Error("No idea");
        return fault != "unwilling";
    }
    ConsumptionOutcome Consume(const ConsumptionRequest&) override {
        ++uses;
        if (fault == "doing") throw Error("It broke");
        return std::make_shared<ConsumptionResult>();
    }
    Task<ConsumptionOutcome> ConsumeAsync(ConsumptionRequest request, CancelToken) override {
        co_return Consume(request);
    }
    ConsumptionOutcome FinishNow() override { return nullptr; }
    std::string fault;
    int uses = 0;
};
}  // namespace

TEST(TimeSkips, AreMadeFromMinutes) {
    const Game game;
    TimeSkipItemVariant skips[3];
    std::vector<const BaseItemVariant*> unsorted;
    for (const int minutes : {30, 60, 240}) {
        TimeSkipItemVariant& skip = skips[unsorted.size()];
        skip.Id = minutes;
        skip.SkipAmountMin = float(minutes);
        unsorted.push_back(&skip);
    }
    const ItemCatalog catalog(unsorted);
    const std::pair<float, const char*> cases[] = {{120, "[60:2]"},        {330, "[30:11]"}, {90, "[30:3]"},
                                                   {100, "[30:3, 240:1]"}, {20, "[240:1]"},  {0, "[]"}};
    for (const auto [minutes, items] : cases)
        EXPECT_EQ(TimeSkipArchetypeUtility::GetConversionOutputs(minutes, catalog.Variants()).ToString(), items)
            << minutes;
    EXPECT_EQ(TimeSkipArchetypeUtility::GetConversionOutputs(100, unsorted).ToString(), "[30:4]");
    EXPECT_TRUE(TimeSkipArchetypeUtility::GetConversionOutputs(100, {}).empty());
    EXPECT_NE(thrownBy([&] { ItemCatalog({&skips[0], &skips[0]}); }), "");
}

TEST_F(Inventory, ChangesWholeOrNotAtAll) {
    begin();
    EXPECT_TRUE(inventory().GrantItems(VariantSet({Skip10m, Skip30m}, {1, 2})));
    EXPECT_EQ(held(), "[41010:7]") << "only the skip of ten minutes is active";
    const Heard<InventoryUpdatedEvent> updates;
    EXPECT_FALSE(inventory().GrantItems(VariantSet({Skip10m, NoSuchItem}, {1, 1})));
    EXPECT_FALSE(inventory().RevokeItems(VariantSet({Skip10m, Skip5m}, {1, 1})));
    EXPECT_FALSE(inventory().RevokeItems(Skip10m, 8));
    EXPECT_TRUE(updates.all.empty());
    EXPECT_TRUE(inventory().RevokeItems(Skip10m, 3));
    EXPECT_EQ(updates.all.at(0).Inventory->Count(), 4);
    begin(2);
    EXPECT_EQ(held(), "[41010:4]");
}

TEST_F(Inventory, ConvertsOldAndInactiveItemsOnce) {
    game.account().StoredTimeSkips = {{{"OldTimeSkip1h", 2}, {"Unheard", 1}, {"Spent", 0}}};
    mainCampaign().Inventory->Items = Saved<VariantSet>(new VariantSet(Skip30m, 1));
    for (int start = 0; start < 2; ++start) {
        begin();
        EXPECT_EQ(held(), "[41010:15]");
        EXPECT_EQ(game.account().StoredTimeSkips, (std::map<std::string, int>{{"Unheard", 1}}));
    }
    EXPECT_TRUE(log.has("Unable to find the skip duration for an item with ID 'Unheard'"));
}

TEST_F(Inventory, KeepsOldSkipsThatWereItsOnlyChange) {
    game.account().StoredTimeSkips = {{{"OldTimeSkip1h", 1}}};
    begin();
    EXPECT_FALSE(game.account().StoredTimeSkips);
    begin();
    EXPECT_EQ(held(), "[41010:6]");
}

TEST_F(Inventory, IsSavedAlsoUnderASaveLock) {
    begin();
    const SaveLock lock = SaveLock::Take();
    const Heard<SaveGameEvent> saves;
    inventory().GrantItems(Skip10m, 1);
    EXPECT_TRUE(saves.all.at(0).ForceSave);
}

TEST_F(Inventory, GrantsNothingAndCountsAsFullUntilItIsLoaded) {
    mode = std::make_unique<Scope>("Loading", &game.scope);
    InstallRewards(*mode);
    EXPECT_TRUE(get<InventoryLimitTestService>().WouldPassLimit(Skip10m, 0));
    EXPECT_FALSE(inventory().GrantItems(Skip10m, 1));
}

TEST_F(Inventory, OfAnEventIsTheMainOneUnlessTheSettingsPartThem) {
    beginEvent();
    inventory().GrantItems(Skip10m, 1);
    settings<InventorySettings>().InstanceInventories = true;
    beginEvent();
    EXPECT_EQ(inventory().GetPlayerInventory()->ToString(), "Fair (0)");
    inventory().GrantItems(Skip10m, 10);
    inventory().GrantItems({Skip10m, 2}, /*forceMainGame*/ true);
    EXPECT_EQ(held(), "[41010:10]");
    EXPECT_EQ(mainCampaign().Inventory->Items->ToString(), "[41010:3]");
}

TEST_F(Inventory, HasALimitThatRefusesNothing) {
    begin();
    const auto& limits = get<InventoryLimitTestService>();
    inventory().GrantItems(Skip10m, 70);
    EXPECT_FALSE(limits.WouldPassLimit(Skip10m, 2));
    EXPECT_TRUE(limits.WouldPassLimit(Skip10m, 3));
    EXPECT_FALSE(limits.WouldPassLimit(Skip30m, 999));
    EXPECT_TRUE(limits.WouldPassLimit(NoSuchItem, 0));
    EXPECT_TRUE(inventory().GrantItems(Skip10m, 3));
}

TEST_F(Inventory, ShowsTimeSkipsAsTheirTime) {
    begin();
    const auto& display = get<ItemDisplayService>();
    const auto said = [](const DisplayValues& values) { return values.DisplayText() + " " + values.Icon; };
    const auto time = [](float minutes) {
        return GetFormattedTimeFromSeconds(minutes * 60, TimeFormatOptions::SequentialNumbersOnly);
    };
    EXPECT_EQ(said(display.GetDisplayValues(Skip30m, 3)), time(90) + " time_skip_30m");
    EXPECT_EQ(said(display.GetDisplayValues(VariantSet({Skip5m, Skip2h}, {2, 1}))), time(130) + " time_skip_5m");
    EXPECT_EQ(said(display.GetDisplayValues(VariantSet(), ItemArchetype::TimeSkip)), time(0) + " time_skip_10m");
    EXPECT_EQ(said(display.GetDisplayValues(VariantSet())), "[UNKNOWN_SET] ");
    EXPECT_EQ(said(display.GetDisplayValues(NoSuchItem, 1)), "[MISSING] ");
    EXPECT_EQ(said(display.GetDisplayValues(VariantSet(NoSuchItem, 1))), "[MIXED_ARCHETYPE] ");
    EXPECT_NE(display.GetDisplayValues(Skip30m, 3, {TimeFormatOptions::MostSignificantNumberOnly}).Description,
              time(90));
}

TEST_F(Inventory, LosesItemsOnlyWhenTheyTookEffect) {
    const struct {
        ConsumptionRequest request;
        const char *fault, *error;
        int uses, left;  // calls to Consume(), and items left of the initial 6
    } cases[] = {
        {{Skip10m, 2}, "", "", 1, 4},
        {{Skip30m, 1, {.ConsumeEquivelant = true}}, "", "", 1, 3},
        {{Skip30m, 1}, "", "Unable to find the item 41030 in the source of useable items", 0, 6},
        {{Skip10m, 7}, "", "Unable to consume 7 41010 items as the player only has 6", 0, 6},
        {{Skip10m, -1},
         "",
         "Unable to find the consumption targets when processing a consumption of -1 TimeSkip (41010) instances",
         0,
         6},
        {{Skip10m, 1},
         "unwilling",
         "No IConsumableProcessor could be found that was compatible with TimeSkip (41010)x1",
         0,
         6},
        {{Skip10m, 1}, "doing", "It broke", 1, 6},
        {{Skip10m, 1}, "asking", "No idea", 0, 6},
    };
    begin();
    mode->service<TestProcessor, Many<IConsumableProcessor>>();
    mode->service<ConsumableService>();
    auto& processor = get<TestProcessor>();
    auto& items = get<ConsumableService>();
    for (const bool atOnce : {true, false}) {
        for (const auto& each : cases) {
            SCOPED_TRACE(each.request.ToString() + each.fault);
            inventory().GrantItems(Skip10m, 6 - inventory().GetPlayerInventory()->Count());
            processor.fault = each.fault;
            processor.uses = 0;
            std::string error;
            const std::string thrown = thrownBy([&] {
                error = (atOnce ? items.Consume(each.request) : items.ConsumeAsync(each.request).result())->Error;
            });
            EXPECT_EQ(error + thrown, each.error);
            EXPECT_EQ(processor.uses, each.uses);
            EXPECT_EQ(inventory().GetPlayerInventory()->Count(), each.left);
            EXPECT_TRUE(game.player().IsAllowedToSave());
        }
    }
}
