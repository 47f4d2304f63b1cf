#include "engine/base/format.h"

#include <gtest/gtest.h>

#include "support/log_recorder.h"

TEST(Format, AWrongPlaceholderIsLoggedAndTheTextKept) {
    LogRecorder log;
    EXPECT_EQ(format("{} of {}", 1), "{} of {}");
    EXPECT_TRUE(log.has("A placeholder is wrong")) << log.text();
}
