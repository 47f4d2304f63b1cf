// Tests for settings and components that depend on the environment or platform.
#include <gtest/gtest.h>

#include "core/maker/EnvironmentSettings.h"
#include "core/util/PlatformFlags.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

static constexpr const char* File = "settings/core/EnvironmentSettings.json";

TEST(EnvironmentSettings, HaveVariables) {
    Game game;
    ContentFolder folder{{File, R"({"name": "Test", "variables": [
        {"key": "Count", "value": " -12 "}, {"key": "Share", "value": "0.5"}, {"key": "Comma", "value": "1,5"},
        {"key": "Open", "value": "TRUE"}, {"key": "Title", "value": " a b "}, {"key": "Title", "value": " c "}]})"}};
    LogRecorder log;
    EXPECT_EQ(EnvironmentSettings::Name(), "Test");
    EXPECT_EQ(
        log.text(),
        "[EnvironmentSettings] Duplicate variable value under the key 'Title'. The previous value of ' a b ' will "
        "be replaced with ' c '\n");
    EXPECT_EQ(EnvironmentSettings::GetVariable<int>("Count"), -12);
    EXPECT_EQ(EnvironmentSettings::GetVariable<double>("Share"), 0.5);
    EXPECT_EQ(EnvironmentSettings::GetVariable("Comma", 7.0f), 7);
    EXPECT_TRUE(EnvironmentSettings::GetVariable<bool>("Open"));
    EXPECT_EQ(EnvironmentSettings::GetVariable<std::string>("Title"), " c ");
    EXPECT_FALSE(EnvironmentSettings::HasVariable("title"));

    for (const char* name : {"Share", "Title", "Open", "Missing"}) {
        int number = 1;
        EXPECT_FALSE(EnvironmentSettings::TryGetVariable(name, number, 9)) << name;
        EXPECT_EQ(number, 9) << name;
    }
}

TEST(EnvironmentSettings, BrokenOnesAreTriedAgain) {
    Game game;
    for (const auto& [name, text, message] :
         {std::array{"settings/Other.json", "{}", "Failed to find the build resource file"},
          {File, R"({"name": "Test",)", "Failed to parse the build resource file. ERROR: "},
          {File, "[]", "expected an object"}}) {
        ContentFolder folder{{name, text}};
        LogRecorder log;
        EXPECT_FALSE(EnvironmentSettings::HasVariable("Count"));
        EXPECT_TRUE(log.has(message)) << log.text();
    }
    ContentFolder folder{{File, R"({"name": "Test"})"}};
    EXPECT_TRUE(EnvironmentSettings::EnsureInstance());
}

static std::string withComponent(const std::string& component) {
    return R"({"components": {)" + component +
           R"(, "Bystander": {}}, "children": [{"components": {"Bystander": {}}}]})";
}

namespace {
struct Bystander : Component {};
}  // namespace
CONTENT(Bystander)

TEST(DestroyForEnvironment, DestroysItsObjectInTheNamedOnes) {
    const std::string object =
        withComponent(R"("DestroyForEnvironment": {"destroyForEnvironments": ["STAGE", "Demo"]})");
    struct Case {
        const char* settings;
        bool destroyed;
    };
    for (const auto& [settings, destroyed] :
         {Case{R"({"name": "STAGE"})", true}, {R"({"name": "Stage"})", false}, {"", false}}) {
        Game game;
        ContentFolder folder{{File, settings}, {"Box.json", object}};
        LogRecorder log;
        Scope scope("Test");
        EXPECT_EQ(spawn("Box", scope).ended(), destroyed) << settings;
        game.frame(0.1);
        EXPECT_EQ(findAll<Bystander>().size(), destroyed ? 0 : 2);
        EXPECT_EQ(log.has("Unable to load environment settings to test for object removal"), !*settings);
    }
}

TEST(DestroyForPlatforms, SwitchesItsObjectOff) {
    struct Case {
        const char* platforms;
        bool active;
    };
    for (const auto& [platforms, active] :
         {Case{R"(["Android", "LinuxPlayer"])", false}, {"64", false}, {R"(["Android"])", true}, {"[]", true}}) {
        Game game;
        Scope scope("Test");
        ContentFolder folder{
            {"Box.json", withComponent(format(R"("DestroyForPlatforms": {{"destroyOnPlatforms": {}}})", platforms))}};
        SceneObject& object = spawn("Box", scope);
        EXPECT_EQ(object.active(), active) << platforms;
        for (Bystander* each : object.allBelow<Bystander>()) EXPECT_EQ(each->running(), active) << platforms;
    }
}

TEST(PlatformFlags, NameTheirPlatforms) {
    for (const auto& [mask, text] : std::initializer_list<std::pair<int, const char*>>{
             {0, "Empty"}, {0b110000, "IPhonePlayer | Android"}, {0x1ff, "Everything"}, {-1, "Everything"}}) {
        EXPECT_EQ(PlatformFlags(mask).ToString(), text);
    }
    EXPECT_EQ(RuntimePlatform::WebGLPlayer & PlatformFlags(-1), 256);
    EXPECT_EQ(PlatformFlags(RuntimePlatform(31)), 0);
}
