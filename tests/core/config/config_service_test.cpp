#include "core/config/ConfigService.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/CampaignSettings.h"
#include "engine/base/error.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

struct OvenSettings : AssetObject, IDynamicConfig {
    int Heat = 1;
    int preLoads = 0;
    void PreLoad() override { ++preLoads; }
};
struct CakeSettings : AssetObject, IDynamicConfig {
    int Price = 5;
};
struct SpoonSettings : AssetObject {
    int Sugar = 2;
};
CONTENT(OvenSettings, Heat)
CONTENT(CakeSettings, Price)
CONTENT(SpoonSettings, Sugar)

static ConfigService& withCampaign(Scope& scope) {
    scope.service<ActiveCampaign>();
    scope.service<ConfigService>();
    return scope.get<ConfigService>();
}

struct ConfigServiceTest : testing::Test {
    Game game;
    LogRecorder log;
    ContentFolder content{{"main/Oven.json", R"({"type": "OvenSettings", "Heat": 10})"},
                          {"event/Oven.json", R"({"type": "OvenSettings", "Heat": 20})"},
                          {"Cake.json", R"({"type": "CakeSettings", "Price": 7})"},
                          {"Broken.json", R"({"type": "SpoonSettings", "Sugar": )"}};
    Scope scope{"Root"};
    ConfigService& config = withCampaign(scope);
    Asset<OvenSettings> mainOven{"main/Oven"}, eventOven{"event/Oven"};
    Asset<CakeSettings> cake{"Cake"};
};

TEST_F(ConfigServiceTest, WhatAnEventLacksComesFromTheMainCampaign) {
    config.AddDynamicScriptables({mainOven, cake}, "Default");
    config.AddDynamicScriptables({eventOven}, "CandyRush");
    EXPECT_FALSE(mainOven.entry()->loaded);  // settings are loaded lazily

    EXPECT_EQ(config.GetDynamicConfig<OvenSettings>()->Heat, 10);
    scope.get<ActiveCampaign>().SetNextId("CandyRush");
    EXPECT_EQ(config.GetDynamicConfig<OvenSettings>()->Heat, 10) << "the old level still lives";
    scope.get<ActiveCampaign>().ActivateNext();
    EXPECT_EQ(config.GetDynamicConfig<OvenSettings>()->Heat, 20);
    EXPECT_EQ(config.GetDynamicConfig<CakeSettings>()->Price, 7);
    EXPECT_EQ(config.GetDynamicConfig<OvenSettings>("Default")->Heat, 10);
    EXPECT_EQ(config.GetDynamicConfig<OvenSettings>("unknown")->Heat, 10);
    EXPECT_EQ(config.GetDynamicConfig<SpoonSettings>(), nullptr);

    const auto all = config.GetAllDynamicConfig<OvenSettings>();
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(all[0]->Heat, 10);

    config.PreLoadDynamicConfigs();
    EXPECT_EQ(eventOven->preLoads, 1);
    EXPECT_EQ(mainOven->preLoads, 0);
}

TEST_F(ConfigServiceTest, TheFirstOfTwoSettingsOfOneClassStays) {
    config.AddDynamicScriptables({mainOven, eventOven}, "Default");
    EXPECT_TRUE(log.has("Config Service OvenSettings has already been added to the campaign Default"));
    EXPECT_EQ(config.GetDynamicConfig<OvenSettings>()->Heat, 10);

    config.AddGlobalScriptables({cake});
    EXPECT_THROW(config.AddGlobalScriptables({cake}), Error);
}

TEST_F(ConfigServiceTest, AGlobalSettingThatCannotBeReadHasItsDefaults) {
    EXPECT_THROW(config.GetGlobalConfig<SpoonSettings>(), Error);
    config.AddGlobalScriptables({Asset<SpoonSettings>("Broken")});
    SpoonSettings& spoon = config.GetGlobalConfig<SpoonSettings>();
    EXPECT_EQ(spoon.Sugar, 2);
    EXPECT_EQ(&config.GetGlobalConfig<SpoonSettings>(), &spoon);
    EXPECT_TRUE(log.has("Broken.json"));
    EXPECT_EQ(&config.GetDynamicConfigOrEmpty<CakeSettings>(), &config.GetDynamicConfigOrEmpty<CakeSettings>())
        << "whoever asks in each frame must not fill the memory";
}

TEST(CampaignSettingsTest, GivesAllItsSettingsAndThoseOfTheAbilityDisplays) {
    Game game;
    LogRecorder log;
    ContentFolder content{{"Campaign.json", R"({"type": "CampaignSettings", "WorkerSettings": "Workers",
                                                "AbilityVisualiserSettings": "Displays"})"},
                          {"Workers.json", "{}"},
                          {"Displays.json", R"({"type": "CampaignAbilityVisualiserSettings",
                                                "VisualiserSettingsResources": ["Cake", null]})"},
                          {"Cake.json", R"({"type": "CakeSettings", "Price": 8})"}};
    const std::vector<ConfigAsset> all = Asset<CampaignSettings>("Campaign")->GetAllScriptables();
    ASSERT_EQ(all.size(), typeOf<CampaignSettings>().fields.size() + 1);
    EXPECT_STREQ(all[0].Type, "SpawnerSettings");
    EXPECT_FALSE(all[0].HasReference());
    EXPECT_STREQ(all[1].Type, "WorkerSettings");
    EXPECT_TRUE(all[1].HasReference());
    EXPECT_EQ(std::ranges::count(all, std::string_view("LevelLayoutSet"), &ConfigAsset::Type), 1);

    Scope scope("Root");
    ConfigService& config = withCampaign(scope);
    config.AddDynamicScriptables(all, "Default");
    EXPECT_TRUE(config.GetDynamicConfig<CampaignAbilityVisualiserSettings>());
    EXPECT_EQ(config.GetDynamicConfig<CakeSettings>()->Price, 8);
    EXPECT_EQ(LogRecorder::text(), "");
}
