#include <gtest/gtest.h>

#include <algorithm>
#include <span>

#include "backend/api/IRemoteFeatureLocks.h"
#include "core/save/data/AccountData.h"
#include "engine/base/log.h"
#include "engine/data/content.h"
#include "outside/LocalBackend.h"
#include "rewards/kinds/RewardKind.h"
#include "support/driver.h"
#include "support/orders.h"

// Typical errors in the operators' orders.json. Each row puts one of them into the example file.
namespace {
struct Mistake {
    const char *right, *wrong;  // `wrong` replaces the first occurrence of `right`
    const char* says;
};
constexpr Mistake refused[] = {
    // The structure of the file
    {"\"TitleData\"", "\"Titledata\"", "did you mean 'TitleData'?"},
    {"\"VirtualCurrency\"", "\"VirtualCurrencies\"", "did you mean 'VirtualCurrency'?"},
    {"\"Inventory\": [", "\"Inventory\": {", ""},
    {"},\n\n  // The form", "}\n\n  // The form", ""},
    {"\"PlayerData\": {", "\"PlayerData\": [], \"Playerdata\": {", "expected an object"},

    // Title data
    {"\"RemoteUpdateSettings\"", "\"RemoteUpdateSetting\"", "did you mean 'RemoteUpdateSettings'?"},
    {"MinClientVersion", "MinVersion", "did you mean 'MinClientVersion'?"},
    {"\"1.0.0\"", "\"1,0,0\"", "'1,0,0' is no version"},
    {"\"1.0.0\"", "1.0", "expected a text"},
    {"\"RemoteConfigForceVersion\": 2", "\"RemoteConfigForceVersion\": \"two\"", "expected a number"},
    {"\"30\"", "\"2s\"", "'2s' is no whole number of seconds"},
    {"\"30\"", "-30", "'-30' is no whole number of seconds"},
    {"\"FeatureLocks\"", "\"FeatureLock\"", "did you mean 'FeatureLocks'?"},
    {"\"BonusBoxes\"", "\"BonusBox\"", "did you mean 'BonusBoxes'?"},
    {"\"BonusBoxes\"", "\"bonusBoxes\"", "did you mean 'BonusBoxes'?"},
    {"\"BonusBoxes\": true", "\"BonusBoxes\": \"yes\"", "expected true or false"},
    {"{\"BonusBoxes\": true}", "[\"BonusBoxes\"]", "expected an object"},

    // Remote configuration
    {"\"RemoteVersion\": 2", "\"RemoteVersion\": \"v2\"", "the RemoteVersion is no number"},
    {"\"RemoteVersion\": 2", "\"RemotVersion\": 2", "did you mean 'RemoteVersion'?"},
    {"RemoteDebugPassword", "RemoteDebugPasword", "did you mean 'RemoteDebugPassword'?"},
    {"RemoteConfigData_Cheaper", "RemoteConfigdata_Cheaper", "did you mean 'RemoteConfigData_'?"},
    {"RemoteConfigDebugData_", "RemoteDebugConfigData_", "did you mean"},
    {"settings/level/Workers", "settings/level/Worker", "did you mean 'settings/level/Workers'?"},
    {"StartingCost", "StartCost", "did you mean 'StartingCost'?"},
    {"\"Key\": \"StartingCost\"", "\"Field\": \"StartingCost\"", "is no change"},
    {"\"Value\": 5", "\"value\": 5", "did you mean 'Value'?"},
    {"\"Value\": 5", "\"Value\": \"five\"", "Failed to convert value 'five'"},
    {"\"Value\": 6", "\"Value\": 1e30", "Failed to convert"},
    {"[{\"Key\": \"StartingCost\", \"Value\": 5}]", "{\"Key\": \"StartingCost\", \"Value\": 5}", "are no list"},
    {"{\"settings/level/Workers\": [{\"Key\": \"StartingCost\", \"Value\": 5}]}",
     R"("{\"settings/level/Workers\": [{\"Key\": \"StartCost\", \"Value\": 5}]}")", "did you mean 'StartingCost'?"},
    {"\"settings/level/Workers\": [{\"Key\": \"StartingCost\", \"Value\": 5}]",
     "\"GameData/collections/wumbles/Brulo\": []", "did you mean 'wumbles/Brulo/Brulo'?"},
    {"\"settings/level/Workers\": [{\"Key\": \"StartingCost\", \"Value\": 5}]",
     "\"Pirate_Outfit_IAPData\": [{\"Key\": \"AllRewards\", \"NestedChanges\": [{\"Key\": \"0\", \"NestedChanges\": "
     "[{\"Key\": \"RewardType\", \"Value\": \"Crad\"}]}]}]",
     "Failed to convert value 'Crad'"},
    {"\"settings/level/Workers\": [{\"Key\": \"StartingCost\", \"Value\": 5}]",
     "\"wumbles/Brulo/Brulo\": [{\"Key\": \"RarityType\", \"Value\": 77}]", "Failed to convert value '77'"},
    {"SplitTestName_Spawner", "SplitTestName_Spawners", "RemoteConfigData_ABTest_Spawners"},
    {"[\"SpawnerQuick\", \"SpawnerSlow\"]", "[\"SpawnerQuick\"]", "variants"},

    // Gifts and other data for a player
    {"\"Gift\": {", "\"Gifts\": {", "did you mean 'Gift'?"},
    {"\"Gift_Thanks\"", "\"Happy birthday!\"", "no text 'Happy birthday!'"},
    {"RemoteRewardData", "RewardData", "did you mean"},
    {"\"DirectCurrency\"", "\"Currency\"", "'Currency'"},
    {"\"Gem\"", "\"Gems\"", "'Gems'"},
    {"\"50\"", "\"fifty\"", "'fifty'"},
    {"SecondsOfIncome", "SecondOfIncome", "did you mean 'SecondsOfIncome'?"},
    {"\"Elixir\"", "\"Elixier\"", "'Elixier'"},
    {"MaxRewardStageScaling", "MaxStageScaling", "has no 'MaxStageScaling'"},
    {"{\\\"Base\\\": 20}", "{\\\"Bass\\\": 20}", "did you mean 'Base'?"},
    {"\"Golden\"", "\"Goldn\"", "did you mean 'Golden'?"},
    {"\"Golden\", \"Amount\": \"1\"", "\"Golden\", \"Amount\": \"100000\"", "100000 chests are too many"},
    {"\"Golden\", \"Amount\": \"1\"", "\"Golden\", \"Amount\": \"-1\"",
     "a Chest takes nothing away, and its Amount is -1"},
    {"\"SecondsOfIncome\": \"", "\"SecondsOfIncome\": \"-", "takes nothing away"},
    {"\"41010\", \"Amount\": \"1\"", "\"41010\", \"Amount\": \"-1\"", "a Consumable takes nothing away"},
    {"\"Rare\"", "\"Rarer\"", "'Rarer'"},
    {"\"BellCard\"", "\"BelCard\"", "there is no card 'BelCard'"},
    {"\"1503\"", "\"1501503\"", "there is no Wumble 1501503"},
    {"\"41010\"", "\"41011\"", "there is no item 41011"},
    {"\"ExplorerSky\"", "\"ExplorerSkye\"", "there is no outfit 'ExplorerSkye'"},
    {"\"Worker\", \"RewardData\": {\"Amount\"", "\"Worker\", \"RewardData\": {\"Level\"", "it has no Amount"},
    {"\"DareDiri\"", "\"DareDiry\"", "'DareDiry'"},
    {"\"VizeDozid\", \"RewardData\": {\"Amount\"", "\"VizeDozid\", \"RewardData\": {\"Minutes\"", "it has no Amount"},
    {"MinsToReward", "MinToReward", "did you mean 'MinsToReward'?"},
    {"\"PremiumBattlePass\"", "\"BattlePass\"", "'BattlePass'"},
    {"\"RemoveAds\"", "\"NoAds\"", "'NoAds'"},
    {"\"BackFill\"", "\"Backfill\"", "did you mean 'BackFill'?"},
    {"LIFETIMESPEND", "LIFETIMESPENT", "did you mean 'LIFETIMESPEND'?"},
    {"\"60\"", "\"a lot\"", "LIFETIMESPEND"},
    {"GenericXsollaPurchase", "GenericXsolaPurchase", "did you mean 'GenericXsollaPurchase'?"},
    {"\"RemainingUses\": 1", "\"RemainingUses\": \"one\"", "expected a whole number"},
    {"2020-01-01T00:00:00Z", "yesterday", "'yesterday' is no time"},
    {"\"GE\": 20", "\"GE\": \"20\"", "expected a whole number"},
    {"\"GE\"", "\"Ge\"", "did you mean 'GE'?"},
    {"\"isDev\"", "\"isdev\"", "did you mean 'isDev'?"},
};
// These names resemble no known ones. They are accepted, because another version may know them.
constexpr Mistake passedOn[] = {
    {"\"BonusBoxes\"", "\"Zeppelins\"", "knows no feature 'Zeppelins'"},
    {"settings/level/Workers", "settings/zeppelins/Crew", "knows no asset"},
    {"GenericXsollaPurchase", "Zeppelin", "knows no item 'Zeppelin'"},
    {"\"GE\"", "\"Zeppelins\"", "knows no currency 'Zeppelins'"},
    // These negative amounts are valid: they take cards away, or grant a worker of a lower level than newly bought
    // ones.
    {"\"BellCard\", \"Amount\": \"2\"", "\"BellCard\", \"Amount\": \"-2\"", ""},
    {"{\"RewardType\": \"Worker\", \"RewardData\": {\"Amount\": \"1\"",
     "{\"RewardType\": \"Worker\", \"RewardData\": {\"Amount\": \"-1\"", ""},
};

// Returns the example with the error in it, and the line number of the error.
std::pair<std::string, int> withMistake(const std::string& example, const Mistake& mistake) {
    const size_t place = example.find(mistake.right);
    EXPECT_NE(place, example.npos) << mistake.right;
    std::string text = example;
    text.replace(place, std::string_view(mistake.right).size(), mistake.wrong);
    return {text, 1 + int(std::count(text.begin(), text.begin() + place, '\n'))};
}
}  // namespace

TEST(OrderMistakes, AreNamedWithTheirLineAndNoneOfTheFileIsTaken) {
    Driver game;
    auto& backend = game.service<LocalBackend>();
    const std::string example = *readFile(ContentFiles::folder() + "/backend/orders.example.json");
    const auto serves = [&](const std::string& orders) {
        giveOrders(game.dataFolder(), orders);
        Task<Answer<std::map<std::string, Json>>> config = backend.GetRemoteConfig();
        game.waitUntil("the configuration", [&] { return config.done(); });
        return config.result().Result.contains("Marker");
    };
    const auto marked = [](std::string text) {
        return text.replace(text.find("\"RemoteConfig\": {"), 17, "\"RemoteConfig\": {\"Marker\": 1,");
    };
    for (const char* error : {"orders.json", "LIFETIMESPEND errored", "a saved reward"}) game.expectError(error);
    for (const bool isRefused : {true, false}) {
        for (const Mistake& each : isRefused ? std::span<const Mistake>(refused) : passedOn) {
            EXPECT_FALSE(serves("{}"));
            const auto [text, line] = withMistake(example, each);
            std::string log;
            const LogListener listener([&](const LogEntry& entry) { log.append(entry.text).append("\n"); });
            EXPECT_EQ(serves(marked(text)), !isRefused) << each.wrong;
            // Syntax errors may be reported for a later line.
            const bool isSyntax = log.find("orders.json: line ") != log.npos;
            if (!isRefused && !*each.says) continue;
            EXPECT_TRUE(isSyntax || log.find(format("orders.json:{}:", line)) != log.npos)
                << each.wrong << " in line " << line << ":\n"
                << log;
            EXPECT_NE(log.find(each.says), log.npos) << each.wrong << ":\n" << log;
        }
    }
}

TEST(OrderMistakes, AreAllNamedAtOnce) {
    Driver game;
    game.expectError("orders.json");
    std::string log;
    const LogListener listener([&](const LogEntry& entry) { log.append(entry.text).append("\n"); });
    giveOrders(game.dataFolder(), "{\n\"VirtualCurrency\": {\"GE\": \"x\"},\n\"Statistics\": {\"isdev\": 1}}");
    run(game.service<LocalBackend>().GetRemoteConfig());
    game.wait(1);
    EXPECT_NE(log.find("orders.json:2:"), log.npos) << log;
    EXPECT_NE(log.find("orders.json:3:"), log.npos) << log;
}

TEST(OrderMistakes, CanBeMendedWithoutARestart) {
    Driver game({.startsByHand = true});
    game.expectError("orders.json");
    giveOrders(game.dataFolder(), R"({"TitleData": {"FeatureLocks": {"Stroe": true}}})");
    game.start();
    const auto& locked = game.service<IRemoteFeatureLocks>().RemoteLockedFeatures;
    EXPECT_TRUE(locked.empty());
    giveOrders(game.dataFolder(), R"({"TitleData": {"FeatureLocks": {"Store": true}}})");
    game.frameSeconds = 0.5;
    game.wait(35);
    EXPECT_EQ(locked, std::vector{SystemUnlockingTypes::Store});
}

TEST(TheExampleOfOrders, ShowsEachKindOfRewardThatCanBeGiven) {
    const Game game;
    Json orders;
    ASSERT_TRUE(ContentFiles::readJson("backend/orders.example", orders));
    std::vector<std::string> shown, given;
    for (const Json& reward : orders["PlayerData"]["Gift"]["RemoteRewardData"].items())
        shown.push_back(reward["RewardType"].asText());
    for (const std::string& name : RewardKind::Names()) {
        // Trinkets are only defined in a test.
        if (RewardKind::Find(name)->IsGrantable() && name != "Trinkets") given.push_back(name);
    }
    std::ranges::sort(shown);
    std::ranges::sort(given);
    EXPECT_EQ(shown, given);
}
