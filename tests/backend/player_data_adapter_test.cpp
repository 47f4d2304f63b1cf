#include "backend/client/util/JsonHelper.h"
#include "backend/client/util/StringExtensions.h"
#include "backend/server_game.h"
#include "support/orders.h"

struct PlayerDataTiers : testing::Test {
    PlayerDataTiers() { game.start(); }
    TemporaryFolder folder;
    ServerGame game{folder};
    LogRecorder log;
    PlayFabUserDataAdapter& data() { return game.server().UserData; }
    LoggingSettings& settings() { return game.service().ClientSettings.LoggingSettings; }
};

TEST_F(PlayerDataTiers, GiveBackWhatTheyWereGiven) {
    using enum UserDataStorageType;
    for (const UserDataStorageType tier : {ObjectData, UserData, FileData}) {
        Json values = jsonOf(R"({"../../a": {"b": [1, "ä"]}})");
        values.set("tier", enumName(tier));
        game.wait(data().SaveAsync("tier", "older", tier));
        game.wait(data().SaveAllAsync(values, tier));
        EXPECT_EQ(game.wait(data().LoadAllAsync(tier)), values) << enumName(tier);
        EXPECT_EQ(game.wait(data().LoadAllAsync(tier, {"tier"})).size(), tier == ObjectData ? 2u : 1u);
    }
    game.wait(game.service().FetchAllUserData());
    EXPECT_EQ(game.user().FastUserData["tier"].asText(), "ObjectData");
}

TEST_F(PlayerDataTiers, TryOnceMore) {
    using enum UserDataStorageType;
    struct Case {
        UserDataStorageType tier;
        const char* operation;
        int drops, refusals;
        bool works;
    };
    game.server().RateLimiter.RateLimiterEnabled = false;
    int value = 0;
    for (const Case& each :
         {Case{ObjectData, "SetObjects", 1, 0, true},
          {ObjectData, "SetObjects", 0, 1, false},
          {ObjectData, "GetObjects", 0, 1, true},
          {UserData, "GetUserData", 1, 1, false},
          {FileData, "InitiateFileUploads", 1, 1, true},
          {FileData, "InitiateFileUploads", 0, 2, false},
          {FileData, "PutFile", 1, 0, true},
          {FileData, "PutFile", 2, 0, false},
          {FileData, "PutFile", 0, 1, false},
          {FileData, "FinalizeFileUploads", 1, 0, false},  // leaves a pending upload, which blocks the next one
          {FileData, "GetFile", 0, 1, true},
          {FileData, "GetFile", 1, 1, false}}) {
        for (int i = 0; i < each.drops; ++i) game.backend().DropNext(each.operation);
        for (int i = 0; i < each.refusals; ++i) game.backend().FailNext(each.operation, {});
        bool works = false;
        try {
            game.wait(data().SaveAsync("A", ++value, each.tier));
            works = game.wait(data().LoadAllAsync(each.tier))["A"] == Json(value);
        } catch (const Error&) {
        }
        EXPECT_EQ(works, each.works) << "row " << value << ", " << each.operation;
    }
}

TEST_F(PlayerDataTiers, AnnounceEachTransferTwice) {
    std::string seen;
    data().Files.OnFileEvent.add({Life::always(), [&seen](const FileEventInfo& event) {
                                      seen += format("{} {} {} {};", event.IsUpload ? "up" : "down", event.Filename,
                                                     event.IsEnd ? "end" : "start", event.Response);
                                  }});
    game.backend().DropNext("PutFile");
    game.wait(data().SaveAsync("A", 7, UserDataStorageType::FileData));
    game.wait(data().LoadAllAsync(UserDataStorageType::FileData));
    EXPECT_EQ(seen, "up A start ;up A end 201;down A start ;down A end 7;");
}

TEST_F(PlayerDataTiers, ReportChanges) {
    const auto save = [&](const std::string& text) {
        game.wait(data().SaveAsync("SavePart_Other", jsonOf(text), UserDataStorageType::UserData, "why"));
        return game.events("Data_Changed_SavePartOther");
    };
    save(R"({"a": 0})");
    EXPECT_TRUE(save(R"({"a": 1})").empty()) << "not unless it is wanted";
    settings().DataUploadLogsEnabled = true;
    EXPECT_TRUE(save(R"({"a": 1})").empty());
    const TelemetryEvent event = save(R"({"a": 2})").at(0);
    EXPECT_EQ(event.EventNamespace, "custom.DataChange");
    EXPECT_EQ(event.Payload["Changes"].write(), R"(["a: 1 -> 2"])");
    EXPECT_EQ(event.Payload["ChangeReason"].asText(), "why");

    const Json cut = save(format(R"({{"a": 3, "{}": 1, "z": 1}})", std::string(900, 'k'))).at(1).Payload["Changes"];
    EXPECT_EQ(cut.write(), format("[\"{}... Truncated (Length: 905)\"]", std::string(800, 'k')));
    game.backend().FailNext("UpdateUserData", {});
    EXPECT_THROW(save("1"), Error);
    EXPECT_EQ(save("2").size(), 2u) << "after a refusal nobody knows what the backend had";
}

TEST_F(PlayerDataTiers, WaitForTheRateLimitButNotForLong) {
    const auto secondsToSave = [&] {
        const double start = game.game.time();
        game.wait(data().SaveAsync("A", 1));
        return game.game.time() - start;
    };
    for (int i = 0; i < 8; ++i) EXPECT_LT(secondsToSave(), 0.5);
    EXPECT_NEAR(secondsToSave(), 8.1, 0.2);
    EXPECT_TRUE(log.has("in period(15 seconds), max allowed wait time (8s) exceeded"));
    EXPECT_NEAR(secondsToSave(), 7.2, 0.3) << "a second after the oldest call has left the window";
    EXPECT_LT(secondsToSave(), 0.5);
}

TEST_F(PlayerDataTiers, ReportEachErrorOnceBetweenTwoLoads) {
    EXPECT_EQ(game.events("device_info").size(), 1u);
    std::string message;
    for (int i = 0; i < 400; ++i) message += "ä";
    const auto fail = [&] {
        logError("{}", message);
        logWarning("no error");
        return game.events("Error_Encountered");
    };
    EXPECT_TRUE(fail().empty());
    settings().LogErrors = true;
    const TelemetryEvent report = fail().at(0);
    EXPECT_EQ(report.EventNamespace, "custom.com.test");
    EXPECT_EQ(report.Payload["LogMessage"].asText(), message.substr(0, 600) + "... Truncated (Length: 400)");
    EXPECT_NE(report.Payload["StackTrace"].write().find("player_data_adapter_test.cpp:"), std::string::npos);
    EXPECT_EQ(fail().size(), 1u);
    game.wait(game.service().FetchAllUserData());
    EXPECT_EQ(fail().size(), 2u);

    game.wait(game.service().FetchAllUserData());
    game.backend().FailNext("WriteTelemetryEvent", {});
    EXPECT_EQ(fail().size(), 2u) << "the failure of a report is not reported";
}

TEST(BackendTexts, StackTracesAreCompressed) {
    using Lines = std::vector<std::string>;
    const char* trace =
        "Engine.Debug:LogError(Object)\r\n Game.Shop.List<Game.Offer, System.Int>.Add(a(b)) \n\nA.B.C\nD";
    EXPECT_EQ(BackendTelemetry::CompressStackTrace(trace, 500, 6), (Lines{"List<Offer,Int>.Add", "B.C", "D"}));
    EXPECT_EQ(BackendTelemetry::CompressStackTrace(trace, 500, 1), Lines{"List<Offer,Int>.Add"});
    EXPECT_EQ(BackendTelemetry::CompressStackTrace(trace, 21, 6), (Lines{"List<Offer,Int>.Add", "B.... Truncated"}));
}

TEST(BackendTexts, DifferencesAreListed) {
    const std::string longText(200, 'x'), cut = longText.substr(0, 50) + "... Truncated(Length: 200)", whole(60, 'x');
    struct Case {
        std::string now, before;
        std::vector<std::string> lines;
    };
    for (const Case& each :
         std::vector<Case>{{R"({"a": 1, "b": 2})", R"({"b": 2, "a": 1})", {}},
                           {R"({"a": 1, "b": [1, 2, 1]})",
                            R"({"a": 2, "b": [2, 3], "c": "x"})",
                            {"c: - 'x'", "a: 2 -> 1", "b: - [3]", "b: + [1]"}},
                           {R"({"a": {"b": 1.0, "n": true}})", R"({"a": {"b": 1}})", {"a.n: + true", "a.b: 1 -> 1.0"}},
                           {"5", "null", {": null -> 5"}},
                           {R"({"a": "{\"inner\": 1}"})", R"({"a": "{\"inner\": 2}"})", {"a.inner: 2 -> 1"}},
                           {R"({"a": ")" + longText + "\"}",
                            R"({"a": ")" + whole + "\"}",
                            {"a: '" + whole + "' -> '" + cut + "'"}}}) {
        EXPECT_EQ(JsonHelper::CompressDiff(JsonHelper::FindDiff(jsonOf(each.now), jsonOf(each.before), 10)), each.lines)
            << each.now;
    }
    EXPECT_TRUE(JsonHelper::BetterDeepEquals(jsonOf(R"({"a": 1, "t": 1})"), jsonOf(R"({"a": 1})"), "t"));
}
