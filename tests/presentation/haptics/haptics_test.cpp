#include "presentation/haptics/HapticsService.h"

#include <gtest/gtest.h>

#include "core/save/CurrencyMessages.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "level/api/ActivationMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "support/log_recorder.h"
#include "ui/api/PanelMessages.h"

static const VibrationPulse light{25, 153}, medium{30, 204}, heavy{35, 230}, soft{25, 128};

struct HapticsTest : testing::Test {
    Game game;
    LogRecorder log;
    TemporaryFolder kept;
    Preferences preferences{kept.path() + "/preferences.json"};
    Scope scope{"Root"};

    HapticsTest() {
        scope.existing(preferences);
        scope.service<HapticsService>();
    }
    ~HapticsTest() override { EXPECT_EQ(log.text(), ""); }
    HapticsService& haptics() { return scope.get<HapticsService>(); }
    static const std::vector<VibrationPulse>& felt() { return HapticsService::Bridge->Recorded(); }
    // Returns the vibrations that `happens` causes.
    template <class F>
    static std::vector<VibrationPulse> feel(F happens) {
        const size_t before = felt().size();
        happens();
        return {felt().begin() + long(before), felt().end()};
    }
    template <class Message>
    static std::vector<VibrationPulse> after(const Message& message) {
        return feel([&] { publish(message); });
    }
};
using Felt = std::vector<VibrationPulse>;

TEST_F(HapticsTest, MessagesAreFelt) {
    haptics();
    EXPECT_EQ(after(WorkerReleasedFromPlayerTouchEvent{.WillBeMerged = true}), Felt{medium});
    EXPECT_EQ(after(WorkerReleasedFromPlayerTouchEvent{.WillBeMerged = false}), Felt{light});
    EXPECT_EQ(after(IncomeGeneratorUpgradedEvent{.hasReachedMilestone = true}), Felt{medium});
    EXPECT_EQ(after(IncomeGeneratorUpgradedEvent{.hasReachedMilestone = false}), Felt{light});
    EXPECT_EQ(after(ObstacleDestroyedEvent{.PlayTransition = true}), Felt{light});
    EXPECT_EQ(after(ObstacleDestroyedEvent{.PlayTransition = false}), Felt{});
    EXPECT_EQ(after(ActivationFromUiEvent{.ObjectType = ActivationObjectTypes::Gate}), Felt{medium});
    EXPECT_EQ(after(ActivationFromUiEvent{.ObjectType = ActivationObjectTypes::Factory}), Felt{});
    EXPECT_EQ(after(UIPopupPanelClosedEvent()), Felt{light});
    EXPECT_EQ(after(LevelCurrencyClaimedEvent()), Felt{light});
    using enum CollectionMethodTypes;
    for (const auto& [method, pulses] : std::vector<std::pair<CollectionMethodTypes, Felt>>{
             {FromCrate, {light}}, {FromBuilding_Manual, {light}}, {FromChest, {}}, {FromGround, {}}})
        EXPECT_EQ(after(GrantCurrencyEvent{.CollectionMethod = method}), pulses) << enumName(method);
}

TEST_F(HapticsTest, StylesDiffer) {
    haptics();
    const auto play = [](ImpactFeedbackStyle style) { return feel([=] { HapticsService::PlayHaptic(style); }); };
    EXPECT_EQ(feel([] { HapticsService::PlayHaptic(); }), Felt{light});
    EXPECT_EQ(play(ImpactFeedbackStyle::Heavy), Felt{heavy}) << "229.5";
    EXPECT_EQ(play(ImpactFeedbackStyle::Soft), Felt{soft}) << "127.5";
    EXPECT_EQ(play(ImpactFeedbackStyle::Error), (Felt{{500, -1}}));
    EXPECT_EQ(play(ImpactFeedbackStyle::None), Felt{});
}

TEST_F(HapticsTest, ThePlayersSwitchIsKept) {
    preferences.setInt("haptics", 0);
    haptics();
    EXPECT_FALSE(HapticsService::HapticsEnabled());
    EXPECT_EQ(after(UIPopupPanelClosedEvent()), Felt{});
    haptics().ToggleHaptics(true);
    EXPECT_TRUE(HapticsService::HapticsEnabled());
    EXPECT_EQ(preferences.getInt("haptics"), 1);
    EXPECT_EQ(after(UIPopupPanelClosedEvent()), Felt{light});
    haptics().ToggleHaptics(false);
    EXPECT_EQ(preferences.getInt("haptics"), 0);
}

TEST_F(HapticsTest, AnUnknownSwitchCountsAsNone) {
    preferences.setInt("haptics", -7);
    haptics();
    EXPECT_TRUE(HapticsService::HapticsEnabled());
}
