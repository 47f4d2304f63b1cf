// Tests what the game keeps if it is closed at a bad moment, or if its save is damaged or from a newer version.
#include <gtest/gtest.h>

#include <algorithm>

#include "core/save/SaveFile.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SaveVersion.h"
#include "engine/storage/files.h"
#include "level/api/LevelLayoutSet.h"
#include "support/driver.h"

TEST(Closing, TakesTheLastSaveIntoTheCloud) {
    for (const int framesOfAnUpload : {0, 1, 2, 3, 4, 5}) {
        Driver game({.level = 3});
        game.wait(20);
        if (framesOfAnUpload > 0) publish(SaveGameEvent{.ForceSave = true});
        for (int i = 0; i < framesOfAnUpload; ++i) game.frame();
        game.account().Currencies[CurrencyTypes::Gem] = 777;
        game.close();
        ASSERT_TRUE(removeFile(SaveFile::PathIn(game.dataFolder())));
        game.start();
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 777) << framesOfAnUpload;
    }
}

TEST(ADamagedSave, GivesWayToTheCloudsHoweverNewItIs) {
    Driver game({.level = 3});
    game.wait(20);
    Json tree = toJson(SaveData{.PlayerAccountData = Record<AccountData>()});
    game.account().SaveVersion->LastSaved = game.now() + TimeSpan::FromHours(1);
    tree.set("PlayerAccountData", toJson(game.account()));
    tree.find("PlayerAccountData")->set("MainCampaignData", "lost");
    game.close();
    ASSERT_TRUE(writeFile(SaveFile::PathIn(game.dataFolder()), tree.write()));
    game.expectError("MainCampaignData");
    game.start(TimeSpan::FromHours(2));
    EXPECT_EQ(game.level(), 3);
    EXPECT_EQ(game.account().SaveVersion->SaveGameSource, "Playfab_LocalCorrupted");
}

TEST(ADamagedSave, ServesWhereTheCloudHasNone) {
    Driver game({.isNew = true, .startsByHand = true});
    AccountData account;
    account.Currencies[CurrencyTypes::Gem] = 777;
    Json tree = toJson(SaveData{.PlayerAccountData = Record<AccountData>()});
    tree.set("PlayerAccountData", toJson(account));
    tree.find("PlayerAccountData")->set("MainCampaignData", "lost");
    ASSERT_TRUE(writeFile(SaveFile::PathIn(game.dataFolder()), tree.write()));
    game.expectError("MainCampaignData");
    game.start();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 777);
}

TEST(ASaveOfANewerBuild, GoesOnInTheNearestLevelAndIsKept) {
    Driver game({.save = [](AccountData& account) { account.MainCampaignData->CurrentMainLevelId = "Level99"; },
                 .startsByHand = true});
    game.expectError("Can not find level Level99");
    game.start();
    EXPECT_EQ(game.level(), Asset<LevelLayoutSet>("levels/MainLevels")->TotalLevels());
    const Result<std::vector<std::string>> files = listFolder(game.dataFolder());
    EXPECT_EQ(std::ranges::count_if(*files, [](const auto& name) { return name.find("unknown-level") != name.npos; }),
              1);
}
