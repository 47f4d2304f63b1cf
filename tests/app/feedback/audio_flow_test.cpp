#include <gtest/gtest.h>

#include "level/small_quarry.h"
#include "presentation/audio/AudioService.h"

TEST(AudioFlow, ABuildingStillHumsAfterARestart) {
    SmallQuarry game;
    const auto hums = [&] { return bool(game.service<AudioService>().IsAudioPlaying("event:/Factory/Running")); };
    EXPECT_FALSE(hums());
    game.restart();
    EXPECT_FALSE(hums()) << "it is still covered";
    game.dig(game.Building);
    EXPECT_TRUE(hums());
    game.restart();
    EXPECT_TRUE(hums());
}
