#include <gtest/gtest.h>

#include <set>

#include "abilities/api/AbilityMessages.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/wumbles/MetaWumblePresenceService.h"
#include "collections/wumbles/PresenceWumbleModel.h"
#include "collections/wumbles/wumble_player.h"
#include "level/api/GateMessages.h"
#include "level/hidden_pickup.h"
#include "level/layout/LevelKit.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/effects/SceneMarkers.h"

namespace {
std::vector<PresenceWumbleModel*> standingIn(Driver& game) {
    return game.service<LevelKit>().object().allBelow<PresenceWumbleModel>(false);
}

PresenceWumbleModel* standing(Driver& game, ElementId id) {
    for (PresenceWumbleModel* each : standingIn(game)) {
        if (each->WumbleID() == id) return each;
    }
    return nullptr;
}
}  // namespace

TEST(WumblePresence, ChoosesPlacesInTheSection) {
    const struct {
        const char* name;
        std::vector<StandingPlaces::Place> places;
        std::vector<StandingPlaces::Bell> bells;
        StandingPlaces::Rules rules;
        std::vector<int> available;
        std::optional<int> reserved;
    } cases[] = {
        {"two cells apart", {{{0, 0, 1}}, {{1, 0, 1}}, {{2, 0, 1}}}, {}, {0, 5}, {0, 2}, {}},
        {"only this section", {{{0, 0, 1}}, {{0, 0, 4}}, {{0, 0, 7}}}, {}, {2, 5}, {1}, {}},
        {"beyond the last gate", {{{0, 0, 7}}, {{3, 0, 8}}}, {{1, {0, 6}}}, {2, 5, true}, {0}, {}},
        {"out of the way first", {{{0, 0, 1}}, {{2, 0, 1}}, {{4, 0, 1}, true}}, {}, {0, 5, false, 2, 2}, {2, 0}, {}},
        {"near its nearest bell, but not before it",
         {{{0, 0, 2}}, {{6, 0, 0}}, {{1, 0, 4}}, {{2, 0, 4}}},
         {{1, {6, 5}}, {1, {0, 3}}},
         {0, 5},
         {1},
         2},
    };
    for (const auto& each : cases) {
        const StandingPlaces standing = StandingPlaces::Of(each.places, each.bells, each.rules);
        EXPECT_EQ(standing.Available, each.available) << each.name;
        EXPECT_EQ(standing.Reserved.Find(1) ? *standing.Reserved.Find(1) : std::nullopt, each.reserved) << each.name;
    }
}

TEST(WumblePresence, FiveOfManyStandAboutAndGiveTheirPlacesBack) {
    std::vector<MetaWumbleSaveData> held;
    for (int id = 1501; id <= 1510; ++id) held.push_back({id, 1});  // without Brulo (1511), who would fly off
    Driver game(wumbles::player(28, held));
    game.wait(15);  // at first, Fizzwick is away, casting its wave
    game.picture("standing");
    const auto hiddenBarriers = [&] {
        int count = 0;
        for (const auto* marker : game.service<LevelKit>().object().allBelow<MagicWumblePresenceMarker>())
            count += !marker->LeaveActive && !marker->object().parent()->child("Art")->active();
        return count;
    };
    std::set<ElementId> seen;
    for (int draw = 0; draw < 12; ++draw) {
        ASSERT_EQ(standingIn(game).size(), 5u);
        ASSERT_LE(hiddenBarriers(), 5);
        for (const PresenceWumbleModel* each : standingIn(game)) seen.insert(each->WumbleID());
        publish(MoveAllBoxesToNextCheckPointEvent());
        game.frame();
    }
    EXPECT_EQ(seen.size(), 8u) << "all but Dunket and Flosk";
    EXPECT_GT(hiddenBarriers(), 0);
    for (const MetaWumbleSaveData& each : held) game.service<MetaWumblePresenceService>().RemoveMetaWumble(each.ID);
    EXPECT_EQ(standingIn(game).size() + hiddenBarriers(), 0u);
}

TEST(WumblePresence, OneIsAwayWhileItCastsAndAnswersATap) {
    using wumbles::Tuppet;
    Driver game(wumbles::player(6, {{Tuppet, 1}}));
    using enum VisualisationState;
    for (const auto& [state, isSeen] :
         {std::pair(Starting, false), {Starting, false}, {Finishing, false}, {Finishing, true}}) {
        publish(AbilityVisualisationStateUpdatedEvent{.HolderId = Tuppet, .State = state});
        EXPECT_EQ(bool(standing(game, Tuppet)), isSeen);
    }

    auto& presence = game.service<MetaWumblePresenceService>();
    for (const bool isLocked : {true, false}) {
        presence.LockFromSpawningMetaWumble(Tuppet, isLocked);
        presence.RemoveMetaWumble(Tuppet);
        presence.AddMetaWumbleToSpawn(Tuppet, wumbles::of(game, Tuppet).Data.CharacterVisualElement(), true);
        ASSERT_EQ(bool(standing(game, Tuppet)), !isLocked);
    }

    const PresenceWumbleModel& model = *standing(game, Tuppet);
    game.wait(1);
    game.picture("one");
    game.tapInWorld(model.object().position() + Vec3{0, 0.5f, 0});
    game.waitFor(TollmarkPanelIds::MAGICWUMBLES_INFOPOPUP);
    EXPECT_EQ(game.text(TollmarkPanelIds::MAGICWUMBLES_INFOPOPUP, "Title"), "Tuppet");
}

TEST(WumblePresence, ATapTakesTheRewardThatHasHoppedBeforeOne) {
    Player player = wumbles::player(1, {{wumbles::Tuppet, 1}});
    player.content =
        oneLevel(R"("#EEEEE#", "#EEEEE#", ".......", "#..#..#", ".......", ".......", ".......", ".......")");
    Driver game(std::move(player));
    game.backToLevel();
    game.wait(2);
    const GridVector coin = ToGridVector(standing(game, wumbles::Tuppet)->object().position()) - GridVector::forward;
    game.service<WorkerFactory>().CreateNewWorkerInstance(50, RewardBoxTypes::None, coin - GridVector::forward, -1,
                                                          true);
    EXPECT_TRUE(takesWhereItHopped(game, coin));
    EXPECT_FALSE(game.shows(TollmarkPanelIds::MAGICWUMBLES_INFOPOPUP));
}
