#include "analytics/api/ConsentState.h"
#include "app/level/MiningGameService.h"
#include "app/start/started_game.h"
#include "backend/client/ServerService.h"
#include "core/application/ServiceUtilities.h"
#include "core/save/SaveFile.h"
#include "engine/input/pointer.h"
#include "engine/scene/prefab.h"
#include "engine/storage/data_folder.h"
#include "localisation/LocTable.h"
#include "outside/Analytics.h"
#include "outside/SimulatedFaults.h"
#include "support/driver.h"

namespace {
struct NotedAnalytics : IAnalytics {
    void StopDataCollection() override {}
    void Flush() override {}
    void RequestDataDeletion() override {}
    void RecordEvent(std::string, Json) override {}
    bool collects = false;
    void StartDataCollection() override { collects = true; }
};

// Runs the program from its very first step.
struct FirstSteps : EmptyProgram {
    explicit FirstSteps(const TemporaryFolder& data) : EmptyProgram(data) {
        scope.existing<NotedAnalytics, IAnalytics>(analytics);
    }
    void start(double seconds) {
        first = &spawn("startup/Initialisation", scope);
        run(seconds);
    }
    bool playing() { return ServiceUtilities::TryGetServiceItem<MiningGameService>(); }
    void tap(Vec2 at) {
        Pointer::current().press(at);
        run(0.1);
        Pointer::current().release();
        run(0.1);
    }
    NotedAnalytics analytics;
    SceneObject* first = nullptr;
};
constexpr Vec2 yes{754, 560}, no{326, 560};
}  // namespace

TEST(Initialisation, AsksForConsentOnce) {
    struct Case {
        const char* name;
        // The button to tap. There is none in a headless run without touches, where nobody can answer.
        std::optional<Vec2> answer;
        ConsentState consent;
    };
    for (const Case& each :
         {Case{"yes", yes, ConsentState::ConsentGiven}, Case{"no", no, ConsentState::ConsentDeclinedFromBeginning},
          Case{"nobody", std::nullopt, ConsentState::ConsentDeclinedFromBeginning}}) {
        SCOPED_TRACE(each.name);
        const TemporaryFolder data;
        for (const bool isFirst : {true, false}) {
            FirstSteps game(data);
            if (each.answer) game.options.touch = "a finger";
            game.start(2);
            EXPECT_EQ(game.playing(), !isFirst || !each.answer);
            if (isFirst && each.answer) {
                EXPECT_FALSE(game.preferences.has("dataConsent"));
                game.tap(*each.answer);
                game.run(3);
                EXPECT_TRUE(game.playing());
            }
            EXPECT_EQ(game.preferences.getInt("dataConsent"), int(each.consent));
            EXPECT_EQ(game.analytics.collects, each.consent == ConsentState::ConsentGiven);
            EXPECT_FALSE(game.first->active()) << "the game's own splash screen has taken over";
        }
    }
}

// A save without a record of consent may come from another installation. It is kept under another name, but not used.
TEST(Initialisation, SetsASaveWithoutConsentAside) {
    const TemporaryFolder data;
    const std::string path = SaveFile::PathIn(data.path()), old = R"({"PlayerAccountData":{"MainCampaignData":{}}})";
    ASSERT_TRUE(writeFile(path, old));
    {
        FirstSteps game(data);
        game.start(3);
        EXPECT_TRUE(game.playing());
    }
    EXPECT_NE(*readFile(path), old);
    int kept = 0;
    const Result<std::vector<std::string>> files = listFolder(data.path());
    for (const std::string& name : *files)
        kept += name.starts_with("PlayerData.dat.") && *readFile(data.path() + "/" + name) == old;
    EXPECT_EQ(kept, 1);
}

TEST(Initialisation, DamagedPreferencesCostNoSave) {
    Driver game({.level = 3});
    game.close();
    ASSERT_TRUE(writeFile(game.dataFolder() + "/preferences.json", "{damaged"));
    ASSERT_TRUE(removeFolder(game.dataFolder() + "/backend"));
    game.start();
    EXPECT_EQ(game.level(), 3);
}

TEST(Initialisation, AFolderThatVanishesMeanwhileCostsNothing) {
    Driver game({.level = 3});
    const std::string id = game.dataFolder() + "/backend/device-id";
    const Result<std::string> device = readFile(id);
    ASSERT_TRUE(removeFolder(game.dataFolder()));
    ASSERT_TRUE(makeFolder(game.dataFolder()));
    publish(DataFolderMadeAnew{});
    game.wait(1);
    EXPECT_EQ(*readFile(id), *device);
    EXPECT_TRUE(fileExists(game.dataFolder() + "/preferences.json"));
    // Without the preferences, only the save shows that the player was asked for consent.
    ASSERT_TRUE(removeFile(game.dataFolder() + "/preferences.json"));
    game.kill();
    game.start();
    EXPECT_EQ(game.level(), 3);
}

TEST(Initialisation, GoesOnWithoutTrackingIds) {
    for (const bool isSilent : {false, true}) {
        const TemporaryFolder data;
        const LogRecorder log;
        FirstSteps game(data);
        game.scope.get<SimulatedFaults>().Of["Initialise"] =
            isSilent ? SimulatedFaults::Silent : SimulatedFaults::Throws;
        game.start(1);
        EXPECT_EQ(game.first->child("Splash")->active(), isSilent) << "the window is not empty meanwhile";
        game.run(isSilent ? 12 : 2);
        EXPECT_TRUE(game.playing());
        EXPECT_TRUE(log.has(isSilent ? "There was no answer" : "Initialise broke off"));
    }
}

// The start waits for the content server for at most three seconds, and then uses the fallback server.
TEST(Initialisation, FindsAHostForTheContent) {
    const struct {
        HttpResponse answer;
        const char* server;
    } cases[] = {
        {{.status = 200}, "https://content"},
        {{.status = 503, .error = "503"}, "https://fallback"},
        {{.error = "too late", .timedOut = true}, "https://fallback"},
    };
    for (const auto& each : cases) {
        const TemporaryFolder data;
        FirstSteps game(data);
        game.addContent("startup/Hosts.json", R"({"components": {"InitialisationHandler": {
            "_splash": "Splash", "_contentHost": "https://content", "_fallbackHost": "https://fallback"}},
            "children": [{"name": "Splash"}]})");
        spawn("startup/Hosts", game.scope);
        game.run(0.1);
        ASSERT_EQ(game.fakeHttp.requests.size(), 1u);
        EXPECT_EQ(game.fakeHttp.requests[0].method, HttpMethod::Head);
        EXPECT_EQ(game.fakeHttp.requests[0].timeLimit, 3);
        game.fakeHttp.answer("https://content", each.answer);
        game.run(0.1);
        EXPECT_EQ(game.downloader.server, each.server);
        ASSERT_GE(game.fakeHttp.requests.size(), 2u);
        EXPECT_TRUE(game.fakeHttp.requests[1].url.starts_with(each.server)) << "nothing is asked for before that";
    }
}
