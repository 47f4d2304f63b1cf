// Tests the parts of an ability's presentation that all abilities share, such as the popup and the cast, in the running
// game.
#include <gtest/gtest.h>

#include "abilities/ability_quarry.h"
#include "abilities/api/AbilitiesPanelIds.h"
#include "abilities/api/AbilityResult.h"
#include "abilities/displays/ProjectileArcs.h"
#include "abilities/framework/ModelCache.h"
#include "abilities/framework/ObstacleSearch.h"
#include "account/api/AccountPanelIds.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/obstacles/ObstacleInstance.h"
#include "presentation/haptics/HapticsService.h"
#include "support/gallery.h"
#include "ui/panels/UIPanelService.h"

namespace {
using TollmarkPanelIds::POPUP_ABILITY_ACTIVATION;
constexpr int Tuppet = 1501, Sorbie = 1508, Brulo = 1511;

GallerySample activationSample(const char* state, int wumble, const char* ability) {
    return GallerySample(
        {.panel = POPUP_ABILITY_ACTIVATION,
         .state = state,
         .show =
             [=](Driver&) {
                 publish(UIShowAbilityActivationPopupEvent{wumble, ability ? AbilityQuarry::idOf(ability) : 0, {}, {}});
             },
         .after = 0.4});  // at the top of the Wumble's jump
}
const GallerySample activationSamples[] = {activationSample("Rare", Tuppet, nullptr),
                                           activationSample("Epic", Sorbie, "Blizzard"),
                                           activationSample("Legendary", Brulo, "DragonsBreath")};
}  // namespace

TEST(AbilityDisplays, AWumbleCastsThrowsAndIsGone) {
    AbilityQuarry game({{"Tuppet"}});
    const size_t standing = inUse("TuppetBody").size();
    game.merge();
    EXPECT_TRUE(isFlyingOut(game, "Perfect match!"));
    game.waitUntil("the heart", [&] { return inUse("Heart").size() == 1; }, 1);
    const auto& result = dynamic_cast<const PositionalAbilityResult&>(*game.triggered.at(0).Result);
    ASSERT_EQ(inUse("TuppetBody").size(), 1u);
    EXPECT_EQ(inUse("TuppetBody")[0]->position(), result.WorldPosition);

    const size_t felt = HapticsService::Bridge->Recorded().size();
    Vec3 last;
    while (!result.IsResolved()) {
        last = inUse("Heart").at(0)->position();
        game.frame();
    }
    EXPECT_LT(length(last - Vec3{3, 0, 0}), 1) << "it pays when the heart arrives";
    EXPECT_EQ(inUse("HeartImpact").size(), 1u);
    EXPECT_GT(HapticsService::Bridge->Recorded().size(), felt);
    game.wait(3);
    EXPECT_EQ(inUse("Heart").size(), 0u);
    EXPECT_EQ(inUse("TuppetBody").size(), standing);
}

TEST(AbilityDisplays, ABurstAndAWordComeAtTheHeightOfTheCast) {
    AbilityQuarry game({{"Whisket"}});
    game.automateBuilding();
    game.force("Goad");
    game.upgradeToMilestone();
    EXPECT_TRUE(inUse("GoadBurst").empty());
    game.waitUntil("the gold", [&] { return game.timesResolved("Goad"); }, 0.7);
    EXPECT_EQ(inUse("GoadBurst").size(), 1u);
    EXPECT_TRUE(isFlyingOut(game, "Chop-chop!"));
}

TEST(AbilityDisplays, ThePopupAnswersEachRequestAndGivesAllBack) {
    struct Asker : LivingObject {
        void ask(ElementId wumble, CancelToken token = {}) {
            publish(UIShowAbilityActivationPopupEvent{wumble, AbilityQuarry::idOf("Blizzard"),
                                                      callback([this] { ++answers; }), token});
        }
        int answers = 0;
    };
    AbilityQuarry game({});
    for (const std::string_view end : {"watched", "twice", "cancelled", "hidden", "unknown"}) {
        Asker asker;
        Cancellation cancellation;
        if (end == "unknown") game.expectError("Failed to find the Meta Wumble with the ID '5'");
        asker.ask(end == "unknown" ? 5 : Sorbie, cancellation);
        game.wait(0.3);
        if (end == "twice") asker.ask(Brulo);
        if (end == "cancelled") cancellation.cancel();
        if (end == "hidden") game.service<UIPanelService>().Hide(POPUP_ABILITY_ACTIVATION);
        game.wait(0.7);
        const bool isShown = end == "watched" || end == "twice";
        EXPECT_EQ(game.shows(POPUP_ABILITY_ACTIVATION), isShown) << end;
        if (isShown) EXPECT_EQ(game.text(POPUP_ABILITY_ACTIVATION, "Title"), "Blizzard");
        EXPECT_EQ(asker.answers, end == "watched" ? 0 : 1) << end;
        game.wait(1.3);
        EXPECT_EQ(asker.answers, end == "twice" ? 2 : 1) << end;
        EXPECT_EQ(game.whatIsHeld(), "") << end;
    }
}

TEST(AbilityDisplays, AMomentWaitsUntilThePlayerHasClosedWhatTheyHadOpened) {
    AbilityQuarry game({{"Sorbie"}}, R"("#EEEEE#", "#EEEEE#", ".......", "BB.....", "BB.ooo.", ".......",
        ".......", ".......", "....... 24")");
    game.dig(game.Building);
    game.tap(TollmarkPanelIds::HUD, "Settings");
    game.waitFor(TollmarkPanelIds::POPUP_SETTINGS);
    publish(IncomeGeneratorActivatedEvent{&game.building()});
    game.wait(1);
    ASSERT_EQ(game.triggered.size(), 1u);
    EXPECT_FALSE(game.shows(POPUP_ABILITY_ACTIVATION));
    game.back();
    game.waitFor(POPUP_ABILITY_ACTIVATION);
    game.waitUntil("the snow", [&] { return game.timesResolved("Blizzard"); });
}

TEST(AbilityDisplays, NobodyWaitsForAMomentThatCannotBeShown) {
    AbilityQuarry game({{"Sorbie"}}, R"("#EEEEE#", "#EEEEE#", ".......", "BB.....", "BB.ooo.", ".......",
        ".......", ".......", "....... 24")");
    game.dig(game.Building);
    game.expectError("CharacterImage");
    game.find(POPUP_ABILITY_ACTIVATION, "Wumble").destroy();
    bool isOver = false;
    game.hear<AbilityVisualisationStateUpdatedEvent>(
        [&](const auto& message) { isOver |= message.State == VisualisationState::Finishing; });
    publish(IncomeGeneratorActivatedEvent{&game.building()});
    game.waitUntil("the end of the show", [&] { return isOver; }, 10);
}

TEST(AbilityDisplays, ARequestThatFailsDoesNotReplaceTheOneThatIsShown) {
    AbilityQuarry game({});
    bool isOver = false;
    publish(
        UIShowAbilityActivationPopupEvent{.WumbleId = Sorbie, .OnComplete = {Life::always(), [&] { isOver = true; }}});
    game.waitFor(POPUP_ABILITY_ACTIVATION);
    game.find(POPUP_ABILITY_ACTIVATION, "Wumble").destroy();
    game.expectError("CharacterImage");
    publish(UIShowAbilityActivationPopupEvent{.WumbleId = Brulo});
    game.waitUntil("the end of the first", [&] { return isOver; }, 10);
}

TEST(AbilityDisplays, ArcsToOnePlaceFanOut) {
    const Vec3 crowded{0, 0, 4}, lone{0, 0, 6};
    const std::vector<ProjectileArc> arcs = FanOutArcs({}, {crowded, lone, crowded, crowded}, {-90, 90});
    const Vec3 tops[] = {{1, 0, 2}, {0, 1, 3}, {0, 1, 2}, {-1, 0, 2}};
    ASSERT_EQ(arcs.size(), 4u);
    for (size_t i = 0; i < arcs.size(); ++i) EXPECT_NEAR(length(arcs[i].At(0.5f, 1) - tops[i]), 0, 1e-4) << i;
}

TEST(AbilityModels, AreSharedUntilTheLastClaimEnds) {
    AbilityQuarry game({});
    ModelCache& cache = game.service<ModelCache>();
    ModelClaim first = cache.LoadModel(Brulo), second = cache.LoadModel(Brulo);
    EXPECT_EQ(first, second);
    first = {};
    EXPECT_EQ(inUse("BruloBody").size(), 1u);
    second = {};
    EXPECT_FALSE(cache.HasModelLoaded(Brulo));
    EXPECT_EQ(inUse("BruloBody").size(), 0u);

    game.expectError("Failed to load the IVisualisedCharacter instance stored under the ID '5'");
    EXPECT_FALSE(cache.LoadModel(5));
}

TEST(AbilityTargets, AreSearchedAsTheQuerySays) {
    using enum TargetQuery::Sections;
    using enum TargetQuery::Reach;
    using enum TargetQuery::Order;
    AbilityQuarry game({}, R"("...o...", "#EEEEE#", "#EEEEE#", "o......", ".......", "#GGGGG#", "#GGGGG#", "o......",
        ".......", "..o.w..", ".......", ".......", "....... 24")");
    const auto onlyTheLeft = [](const ObstacleInstance& obstacle) { return obstacle.IdPos() == GridVector{0, 9}; };
    const GridVector base{0, 0};
    const struct {
        TargetQuery query;
        const char* found;
    } rows[] = {
        {{.FallbackWorkerCell = base}, "(4, 3)(2, 3)(0, 5)(1, 6)"},
        {{.From = {0, 4}, .ExtraWorker = base, .Ordered = NearestThenWeakest}, "(0, 5)(2, 3)(1, 6)(4, 3)"},
        {{.From = {0, 8}, .ExtraWorker = base}, ""},
        {{.From = {0, 8}, .Reached = FromWorkers, .ExtraWorker = base}, "(0, 9)(1, 10)"},
        {{.Reached = Any, .Accept = onlyTheLeft}, "(0, 9)"},
        {{.In = Own, .Reached = Any, .Accept = onlyTheLeft}, ""},
        {{.From = {0, 8}, .In = All, .Reached = Any}, "(4, 3)(2, 3)(0, 5)(1, 6)(0, 9)(1, 10)"},
        {{.From = {0, 12}, .Reached = Any}, ""},
    };
    for (const auto& row : rows) {
        std::string found;
        for (const ObstacleInstance* each : game.service<ObstacleSearch>().Find(row.query))
            found += each->IdPos().ToString();
        EXPECT_EQ(found, row.found) << "row " << &row - rows;
    }
}
