#include "engine/world/dynamic_resolution.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/base/game.h"
#include "engine/math/math.h"

namespace {
// Simulates a machine that takes `seconds` to draw a frame at full resolution. With a `gain` of 1, the frame time is
// proportional to the number of pixels. With 0, it is always the same.
struct Machine {
    int width, height;
    DynamicResolution resolution{8};
    // resolution changes so far; frames since the latest change; the fewest frames between two changes
    int changes = 0, sinceChange = 1e6, leastBetween = 1e6;

    float perPixel() { return resolution.perPixel(width, height); }
    void show(double seconds, float gain, int frames) {
        for (int i = 0; i < frames; ++i) {
            const float before = perPixel();
            const bool stumbles = i % 20 == 0;
            resolution.hear((stumbles ? 0.1 : 0) + seconds * lerp(1.f, before * before, gain));
            ++sinceChange;
            if (perPixel() == before) continue;
            ++changes;
            leastBetween = std::min(leastBetween, sinceChange);
            sinceChange = 0;
        }
    }
};
}  // namespace

TEST(DynamicResolution, SettlesWhereFramesAreInTimeWithAMinuteBetweenChanges) {
    const Game game;
    for (const auto [width, height] : {std::pair(540, 960), {1366, 768}, {1920, 1080}, {3840, 2160}}) {
        for (const float gain : {0.f, 0.5f, 1.f}) {
            for (int milliseconds = 1; milliseconds < 60; ++milliseconds) {
                SCOPED_TRACE(testing::Message()
                             << width << " pixels, " << milliseconds << " ms, of which fewer pixels save " << gain);
                Machine machine{width, height};
                machine.show(milliseconds / 1000., gain, 60 * 60 * 4);
                EXPECT_LE(machine.changes, 4);
                EXPECT_GE(machine.leastBetween, 60 * 60);
                if (milliseconds < 6) EXPECT_EQ(machine.perPixel(), 1);
                machine.changes = 0;
                machine.show(milliseconds / 1000., gain, 60 * 600);
                EXPECT_EQ(machine.changes, 0);
            }
        }
    }
}

TEST(DynamicResolution, BeginsWithWhatSuitsMostMachines) {
    DynamicResolution usual(8), small(2);
    EXPECT_EQ(usual.perPixel(540, 960), 1);
    EXPECT_EQ(usual.perPixel(1080, 1920), 1);
    EXPECT_FLOAT_EQ(usual.perPixel(1920, 1080), 0.5625f);
    EXPECT_EQ(usual.perPixel(2560, 1080), usual.perPixel(1920, 1080)) << "a wider window only shows more";
    EXPECT_EQ(small.perPixel(540, 960), 0.75f);
}

TEST(DynamicResolution, ComesBackSomeTimeAfterTheLoadHasGone) {
    const Game game;
    Machine machine{540, 960};
    machine.show(0.03, 0, 60);
    EXPECT_EQ(machine.changes, 0) << "a second is no reason";
    machine.show(0.03, 0, 600);
    EXPECT_LT(machine.perPixel(), 1);
    machine.show(0.006, 0, 600);
    EXPECT_LT(machine.perPixel(), 1) << "nor is a short rest";
    machine.show(0.006, 0, 60 * 60);
    EXPECT_EQ(machine.perPixel(), 1);
}
