// What the game keeps when it is closed, or its save is damaged, at a bad moment.
#include <gtest/gtest.h>

#include "core/save/SaveFile.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "engine/storage/files.h"
#include "support/driver.h"

TEST(Closing, TakesTheLastSaveIntoTheCloud) {
    for (const bool duringAnUpload : {false, true}) {
        Driver game({.level = 3});
        game.wait(20);
        if (duringAnUpload) {
            publish(SaveGameEvent{.ForceSave = true});
            for (int i = 0; i < 3; ++i) game.frame();
        }
        game.account().Currencies[CurrencyTypes::Gem] = 777;
        game.close();
        ASSERT_TRUE(removeFile(SaveFile::PathIn(game.dataFolder())));
        game.start();
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 777) << duringAnUpload;
    }
}

TEST(ADamagedSave, GivesWayToTheCloudsHoweverNewItIs) {
    Driver game({.level = 3});
    game.wait(20);
    Json tree = toJson(SaveData{.PlayerAccountData = Record<AccountData>()});
    game.account().SaveVersion.LastSaved = game.now() + TimeSpan::FromHours(1);
    tree.set("PlayerAccountData", toJson(game.account()));
    tree.find("PlayerAccountData")->set("MainCampaignData", "lost");
    game.close();
    ASSERT_TRUE(writeFile(SaveFile::PathIn(game.dataFolder()), tree.write()));
    game.expectError("MainCampaignData");
    game.start(TimeSpan::FromHours(2));
    EXPECT_EQ(game.level(), 3);
    EXPECT_EQ(game.account().SaveVersion.SaveGameSource, "Playfab_LocalCorrupted");
}
