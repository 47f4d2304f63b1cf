#include <gtest/gtest.h>

#include "abilities/api/AbilityMessages.h"
#include "core/util/NetworkCheck.h"
#include "shop/api/OfferMessages.h"

struct NetworkCheckTest : testing::Test, LivingObject {
    Game game;
    NetworkCheck network;
    int told = 0;
    NetworkCheckTest() {
        on([this](const InternetNotReachableEvent&) { ++told; });
    }
};

TEST_F(NetworkCheckTest, IsDoneAtOnceWhenReachable) {
    Task<bool> check = network.CheckNetworkReachable(true);
    EXPECT_TRUE(check.done() && check.result());
}

TEST_F(NetworkCheckTest, WaitsForTheNetworkToComeBack) {
    network.Reachable = false;
    Task<bool> check = network.CheckNetworkReachable(true);
    game.run(4.8);
    EXPECT_TRUE(check.running());
    network.Reachable = true;
    game.run(0.4);
    EXPECT_TRUE(check.done() && check.result());
    EXPECT_EQ(told, 0);
}

TEST_F(NetworkCheckTest, TellsThePlayerIfItShould) {
    network.Reachable = false;
    for (bool tell : {false, true}) {
        Task<bool> check = network.CheckNetworkReachable(tell);
        game.run(5.3);
        EXPECT_TRUE(check.done() && !check.result());
        game.run(0.2);
        EXPECT_EQ(told, tell);
    }
}

namespace {
// Takes half a second to handle a message.
struct Slow : LivingObject {
    Slow() { on(&Slow::OnStateUpdated); }
    ~Slow() override { end(); }
    Task<> OnStateUpdated(AbilityVisualisationStateUpdatedEvent) { co_await seconds(0.5); }
};
}  // namespace

TEST(AbilityMessages, ThePublisherCanWaitForAllHandlers) {
    Game game;
    AbilityVisualisationStateUpdatedEvent alone;
    publish(alone);
    EXPECT_TRUE(alone.Handlers.Done());

    Slow slow;
    std::optional<Slow> ending(std::in_place);
    AbilityVisualisationStateUpdatedEvent event;
    publish(event);
    game.run(0.3);
    EXPECT_FALSE(event.Handlers.Done());
    game.run(0.3);
    EXPECT_TRUE(event.Handlers.Done());

    publish(event);
    slow.end();
    EXPECT_FALSE(event.Handlers.Done());
    ending.reset();
    EXPECT_TRUE(event.Handlers.Done());
}

TEST(OfferMessages, WithoutAnOfferThePopupIsGeneric) {
    EXPECT_TRUE(UIShowRemoveAdsPopupEvent{.OfferId = "   "}.IsGeneric());
    EXPECT_FALSE(UIShowRemoveAdsPopupEvent{.OfferId = " a"}.IsGeneric());
}
