#include "core/application/AndroidBackButtonService.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/application/ZendeskContextRecorder.h"
#include "core/services_game.h"
#include "engine/platform/events.h"

namespace {
struct ApplicationTest : testing::Test, LivingObject {
    TemporaryFolder data;
    ServicesGame game{data};
    std::string told;
    ~ApplicationTest() override { end(); }
};
}  // namespace

TEST_F(ApplicationTest, TellsOfPausesAndWhetherTheyDisturb) {
    auto& application = game.scope.get<IApplicationService>();
    on(application.OnApplicationPaused,
       [this](bool paused, bool blocked) { told += format("{} {}, ", paused, blocked); });
    on(application.OnApplicationFocused, [this](bool focused) { told += format("{}, ", focused); });
    publish(ProgramPaused{true});
    ApplicationService::BlockApplicationChanges = false;
    publish(ProgramPaused{false});
    publish(ProgramFocused{true});
    EXPECT_EQ(told, "true true, false false, true, ");
}

TEST_F(ApplicationTest, TheBackKeyCountsWhileALevelIsPlayed) {
    game.scope.service<AndroidBackButtonService>();
    game.scope.get<AndroidBackButtonService>().OnBackButtonUsed = callback([this] { told += "back, "; });
    publish(BackKeyPressed{});
    EXPECT_EQ(told, "");
    game.time().StartTickOnUpdate();
    publish(BackKeyPressed{});
    EXPECT_EQ(told, "back, ");
}

TEST(LoadingTimes, ArePrintedOnce) {
    Game game;
    std::string lines;
    const LogListener listener([&](const LogEntry& entry) { lines += entry.text; });
    LoadingTimeTracking::AddLoadingTime("too early");
    LoadingTimeTracking::AllowLoadingTracking = true;
    LoadingTimeTracking::AddLoadingTime("Configure");
    LoadingTimeTracking::PrintLoadingTimes();
    LoadingTimeTracking::PrintLoadingTimes();
    EXPECT_TRUE(lines.starts_with("Loading Times: \nConfigure - ")) << lines;
    EXPECT_TRUE(lines.ends_with("\nLoading Times: \n")) << lines;
    ASSERT_EQ(ZendeskContextRecorder::Contexts->size(), 1u);
    EXPECT_TRUE((*ZendeskContextRecorder::Contexts)[0].Message.starts_with("Configure - "));
}
