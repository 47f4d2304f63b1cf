#include "engine/world/sharpness.h"

#include <gtest/gtest.h>

#include "engine/base/game.h"
#include "engine/math/math.h"

// A machine that needs so long for a frame with all pixels. With fewer it is faster, but never by more than their
// share.
static int changes(Sharpness& sharpness, double seconds, float gain, int frames) {
    int changes = 0;
    for (int i = 0; i < frames; ++i) {
        const float before = sharpness.perPixel();
        const bool stumbles = i % 20 == 0;
        sharpness.hear((stumbles ? 0.1 : 0) + seconds * (before < 1 ? lerp(1.f, before * before, gain) : 1));
        changes += sharpness.perPixel() != before;
    }
    return changes;
}

TEST(Sharpness, IsReducedWhileFramesAreLateAndNeverGoesBackAndForth) {
    const Game game;
    for (const float gain : {0.f, 0.5f, 1.f}) {
        for (int milliseconds = 1; milliseconds < 60; ++milliseconds) {
            SCOPED_TRACE(testing::Message() << milliseconds << " ms, of which fewer pixels save " << gain);
            Sharpness sharpness;
            const bool isLate = milliseconds > 15;
            EXPECT_EQ(changes(sharpness, milliseconds / 1000., gain, 60 * 600), isLate);
            EXPECT_EQ(sharpness.perPixel() < 1, isLate);
        }
    }
}

TEST(Sharpness, FitsALargeScreenToTheProcessor) {
    const Sharpness sharpness;
    EXPECT_EQ(sharpness.perPixel(540, 960), 1);
    EXPECT_EQ(sharpness.perPixel(1080, 1920), 1);
    EXPECT_FLOAT_EQ(sharpness.perPixel(1920, 1080), 0.5625f);
    EXPECT_EQ(sharpness.perPixel(2560, 1080), sharpness.perPixel(1920, 1080)) << "a wider window only shows more";
}

TEST(Sharpness, ComesBackSomeTimeAfterTheLoadHasGone) {
    const Game game;
    Sharpness sharpness;
    changes(sharpness, 0.03, 1, 60);
    EXPECT_EQ(sharpness.perPixel(), 1) << "a second is no reason";
    changes(sharpness, 0.03, 1, 600);
    EXPECT_LT(sharpness.perPixel(), 1);
    changes(sharpness, 0.006, 1, 600);
    EXPECT_LT(sharpness.perPixel(), 1) << "nor is a short rest";
    changes(sharpness, 0.006, 1, 60 * 60);
    EXPECT_EQ(sharpness.perPixel(), 1);
}
