#include <gtest/gtest.h>

#include <cmath>

#include "debug/tester.h"
#include "level/api/LevelPanelIds.h"
#include "level/small_quarry.h"
#include "presentation/audio/AudioService.h"

using namespace TollmarkPanelIds;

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

TEST(AudioFlow, APlaceIsHeardWithoutItsMusic) {
    Driver game({.isHeard = true});
    game.service<AudioService>().SetMusicVolume(0);
    game.wait(15);
    float highest = 0;
    const std::vector<float>& tape = game.service<SoundSystem>().tape();
    for (size_t i = tape.size() - 48000 * 2 * 5; i < tape.size(); ++i) highest = std::max(highest, std::fabs(tape[i]));
    EXPECT_GT(highest, 0.005);
    EXPECT_LT(highest, 0.3);
}

TEST(AudioFlow, WhoComesBackIsGreetedWithASoundOfItsOwn) {
    std::string heard;
    Tester game({.level = 5});
    game.service<SoundSystem>().onCreated.add(
        {Life::always(), [&heard](SoundId sound) { heard += sound.path() + " "; }});
    game.press("Time Options", "TriggerOfflineEarningsPopup");
    game.waitFor(POPUP_OFFLINE_EARNINGS);
    EXPECT_NE(heard.find("event:/Interface/Welcome"), heard.npos) << heard;
    EXPECT_EQ(heard.find("event:/Interface/PopupOpen"), heard.npos) << heard;
}
