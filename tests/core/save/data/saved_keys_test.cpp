#include <gtest/gtest.h>

#include "core/save/data/SaveData.h"
#include "engine/data/content.h"
#include "engine/storage/files.h"

// Compares objects key by key, in any order, so that a failure names the key.
static void expectSameJson(const Json& written, const Json& file, const std::string& path) {
    if (written.isObject() && file.isObject()) {
        for (const Json::Member& each : file.members()) {
            EXPECT_TRUE(written.find(each.name)) << path << "." << each.name << " is no longer written";
            expectSameJson(written[each.name], each.value, path + "." + each.name);
        }
        for (const Json::Member& each : written.members())
            EXPECT_TRUE(file.find(each.name)) << path << "." << each.name << " is new: add it to written_by_hand.json";
    } else if (written.isList() && file.isList() && written.items().size() == file.items().size()) {
        for (size_t i = 0; i < file.items().size(); ++i)
            expectSameJson(written.items()[i], file.items()[i], format("{}.{}", path, i));
    } else {
        EXPECT_EQ(written.write(), file.write()) << path;
    }
}

TEST(SavedKeys, StayAsPlayersHaveThem) {
    const Game game;
    const Result<std::string> text = readFile(ContentFiles::folder() + "/../tests/core/save/data/written_by_hand.json");
    ASSERT_TRUE(text) << text.error;
    Json file;
    std::string mistake;
    ASSERT_TRUE(Json::parse(*text, file, mistake)) << mistake;
    Json account = file["PlayerAccountData"], event = account["ActiveLTEData"];
    event.set("A", account["MainCampaignData"]);
    event.set("G", account["AnalyticsSaveData"]);
    account.set("ActiveLTEData", event);
    file.set("PlayerAccountData", account);

    SaveData save;
    EXPECT_TRUE(fromJson(save, file, {"written_by_hand.json", false}));
    expectSameJson(toJson(save), file, "");
}
