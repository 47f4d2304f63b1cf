#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <thread>

#include "core/text/ColorString.h"
#include "core/util/Hash.h"
#include "core/util/Mathd.h"
#include "core/util/OpenURL.h"
#include "core/util/Vectors.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "engine/storage/files.h"
#include "support/log_recorder.h"

TEST(Hash, IsTheSameEverywhere) {
    struct Case {
        const char* text;
        int32_t hash;
    };
    for (const auto& [text, hash] :
         {Case{"", 0}, {"a", 810}, {"abc", 781547}, {"🍬", (23 * 31 + 0xD83C) * 31 + 0xDF6C}}) {
        EXPECT_EQ(Hash(text), hash) << text;
    }
}

TEST(Vectors, AStepHasALimit) {
    const Vec3 start{1, 0, 0}, end{11, 0, 0};
    struct Case {
        float share, most, x;
    };
    for (const auto& [share, most, x] : {Case{0.5, 9, 6}, {0.5, 2, 3}, {7, 99, 11}, {-1, 99, 1}}) {
        EXPECT_EQ(LerpWithDistanceControl(start, end, share, most), Vec3(x, 0, 0));
    }
    EXPECT_EQ(LerpWithDistanceControl(start, start, 1, -1), start);
}

TEST(Vectors, TheClosestObjectIsFound) {
    Game game;
    Scope scope("Test");
    std::vector<Ref<SceneObject>> objects{nullptr};
    for (float x : {9, 2, -2, 1}) {
        objects.push_back(new SceneObject(scope));
        objects.back()->setLocalPosition({x, 0, 0});
    }
    objects[4]->destroy();
    EXPECT_EQ(FindClosestObjectToWorldPosition(objects, {}), objects[2].get());
    EXPECT_EQ(FindClosestObjectToWorldPosition({}, {}), nullptr);
}

TEST(ColorString, WrapsATextInItsColour) {
    EXPECT_EQ(ColorString("12", Color::hex(0xccff00, 0.5)), "<color=#CCFF0080>12</color>");
}

TEST(OpenURL, OpensOnlySecurePages) {
    const TemporaryFolder folder;
    const std::string program = folder.path() + "/xdg-open", opened = folder.path() + "/opened";
    ASSERT_TRUE(
        writeFile(program, "#!/bin/sh\nprintf '%s' \"$1\" > " + opened + ".part && mv " + opened + ".part " + opened));
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    const std::string path = getenv("PATH");
    setenv("PATH", (folder.path() + ":" + path).c_str(), true);

    LogRecorder log;
    for (const char* address : {"http://example.org", "file:///etc/passwd", "--help", ""})
        EXPECT_FALSE(OpenURL(address));
    EXPECT_TRUE(OpenURL("https://example.org/?a=1&b=$(id);'"));
    for (int i = 0; i < 500 && !fileExists(opened); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(*readFile(opened), "https://example.org/?a=1&b=$(id);'");

    setenv("PATH", "/nowhere", true);
    EXPECT_FALSE(OpenURL("https://example.org"));
    EXPECT_TRUE(log.has("cannot be opened"));
    setenv("PATH", path.c_str(), true);
}

TEST(Mathd, LerpStaysBetweenItsEnds) {
    for (const auto [share, expected] : {std::pair{-1.f, 10.0}, {0.25f, 12.5}, {1.5f, 20.0}})
        EXPECT_EQ(Mathd::Lerp(10, 20, share), expected) << share;
}
