// Plays the game's features, and checks the analytics events in the data folder.
#include <gtest/gtest.h>

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "ads/api/AdsPanelIds.h"
#include "analytics/reported.h"
#include "core/save/data/AccountData.h"
#include "events/api/EventsPanelIds.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "support/ads.h"
#include "tutorial/pupil.h"

namespace analytics_played {
using namespace TollmarkPanelIds;

// Returns the latest event with this name whose parameter `key` starts with `beginning`.
Reported last(Driver& game, const char* name, const char* key, std::string_view beginning) {
    const std::vector<Reported> events = reported(game, name);
    const auto found = std::find_if(events.rbegin(), events.rend(),
                                    [&](const Reported& each) { return each[key].asText().starts_with(beginning); });
    if (found == events.rend()) game.fail(format("No {} has the {} {}", name, key, beginning));
    return *found;
}

std::string keysOf(const Json& record) { return Reported{"", record}.keys(); }

TEST(PlayedEvents, EachStepOfTheTutorialBeginsAndEnds) {
    Driver game({.isNew = true, .isGuided = true});
    Pupil(game).finish(FTUESectionId::OnNewGameStart, 120);
    std::vector<Reported> steps = reported(game, "ftueEvent");
    std::erase_if(steps, [](const Reported& each) { return each["ftueParameters"]["ftueName"] != "OnNewGameStart"; });
    ASSERT_GE(steps.size(), 2u);
    EXPECT_EQ(steps.size() % 2, 0u);
    for (size_t i = 0; i < steps.size(); ++i) {
        const Json& step = steps[i]["ftueParameters"];
        EXPECT_EQ(step["seq"], i / 2 + 1);
        EXPECT_EQ(step["status"], i % 2 ? "COMPLETED" : "STARTED");
        EXPECT_EQ(step["mapID"], steps[i]["stageParameters"]["mapID"]);
        for (const char* key : {"ftueID", "step", "stepTimestamp", "mapID"}) EXPECT_NE(step[key].asText(), "") << key;
    }
}

TEST(PlayedEvents, AVideoAndTheSettings) {
    Driver game({.level = 4});
    game.backToLevel();
    game.tap(HUD, "IncomeBoost");
    game.tap(POPUP_ADWATCH_INCOMEBOOST, "Video/Ready");
    watchAd(game);
    game.backToLevel();
    EXPECT_EQ(last(game, "adEvent", "adServeStatus", "Finished")["adParameters"].write(),
              R"({"adType":"RewardedVideo","adSourceID":"tollmark_rewarded","adSourceName":"globalFactoryIncomeBoost",)"
              R"("networkSDK":"Local","adBarterSequence":1,"loadTime":0.0})");
    const std::string told = toldToPartners(game);
    for (const char* name : {R"("ad_impression")", R"("ad_reward")", R"("ad_revenue")"}) {
        EXPECT_NE(told.find(name), told.npos) << name;
        EXPECT_EQ(told.find(name), told.rfind(name)) << name;
    }

    game.tap(HUD, "Settings");
    game.tap(POPUP_SETTINGS, "Music/Slider");
    game.tap(POPUP_SETTINGS, "Notifications/Toggle");
    game.backToLevel();
    const Json settings = reported(game, "settingsEvent").at(0)["settingsParameters"];
    EXPECT_NEAR(settings["music"].asReal(), 0.5, 0.02);
    EXPECT_EQ(settings["sound"].asReal(), 1);
    EXPECT_EQ(settings["notifications"], false);
    EXPECT_NE(settings["language"].asText(), "");
}

TEST(PlayedEvents, ThePetIsWokenAndItsLastBonesAreBought) {
    Driver game({.level = 8});
    beginBoneCycle(game);
    setTrack(game, {50, 100, 200, 400});
    savedBoneRace(game).JubbleBonesCollected = 1;
    bringPet(game);
    game.grant(CurrencyTypes::Gem, 5000);
    game.restart(petTimeLeft(game));
    game.tap(POPUP_PET_WUMBLEGONE, "Wake");
    game.backToLevel();
    const Reported waking = last(game, "transactionEvent", "transactionClassification", "FromPetReactivation");
    EXPECT_EQ(waking["transactionParameters"]["pricePaid"], "Gem: 20.0000");
    EXPECT_EQ(last(game, "claimEvent", "claimSource", "FromPetReactivation")["claimParameters"].write(),
              R"({"r1":"PetReactivation","cost":"20","costCur":"Gem"})");

    game.restart(TimeSpan::FromHours(47));
    game.getTo(POPUP_PET_WUMBLEFINALOFFER);
    game.tap(POPUP_PET_WUMBLEFINALOFFER, "Two/Buy");
    game.backToLevel();
    const Reported bones = last(game, "transactionEvent", "transactionClassification", "FromBoneRaceFinalRewards");
    EXPECT_EQ(bones["transactionMethod"], "SINK");
    EXPECT_EQ(bones["transactionParameters"]["pricePaid"], "Gem: 35.0000");
    EXPECT_EQ(bones["productDelivered"]["i2"].write(),
              R"({"id":"DirectCurrency|gem","currency":"gem","value":200.0,"Bones":3})");
    EXPECT_EQ(last(game, "claimEvent", "claimSource", "FromBoneRaceFinalRewards")["claimSourceParameters"].write(),
              R"({"cost":"35","costCur":"Gem"})");
}

TEST(PlayedEvents, TheTeamsRaceIsClaimed) {
    Driver game({.level = 9});
    setRacePoints(game, 200);
    skipToRaceEnd(game);
    game.tap(HUD, "CoopRace");
    game.tap(POPUP_COOP_RACE, "Claim");
    game.backToLevel();
    const Reported team = last(game, "claimEvent", "claimSource", "Coop_GroupRewards|");
    EXPECT_EQ(keysOf(team["claimSourceParameters"]),
              "featureID featureMap featurePos featureStr featureEnd featureLps featureRem featurePro featureVer");
    EXPECT_TRUE(keysOf(team["claimParameters"]).ends_with(" req cost costCur"));
    const Reported place = last(game, "claimEvent", "claimSource", "Coop_LeaderboardRewards|");
    EXPECT_EQ(keysOf(place["claimParameters"]), "r1 req score position");
    EXPECT_EQ(place["claimParameters"]["score"], 200);
    for (const Reported& claim : {team, place}) EXPECT_EQ(claim["playerWallet"]["featureScr"], "200");
}
}  // namespace analytics_played
