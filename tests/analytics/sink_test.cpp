#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "analytics/TollmarkAnalyticsService.h"
#include "analytics/api/AdAnalyticEvent.h"
#include "analytics/api/FireBaseEvents.h"
#include "analytics/launch/Startups.h"
#include "analytics/partners/AdjustEvents.h"
#include "app/start/started_game.h"
#include "core/application/ErrorLogger.h"
#include "core/application/ZendeskContextRecorder.h"
#include "outside/Analytics.h"
#include "outside/SimulatedFaults.h"
#include "outside/analytics/EventLogFile.h"
#include "outside/partners/LocalPartners.h"
#include "outside/partners/PartnerMessageLog.h"

namespace analytics_sink {
using enum ConsentState;

struct BothAnalytics : LocalPartnerAnalytics, IAnalytics {
    std::string calls;
    Json lastRecord;
    void StartDataCollection() override { calls += "start "; }
    void StopDataCollection() override { calls += "stop "; }
    void Flush() override { calls += "flush "; }
    void RequestDataDeletion() override { calls += "delete "; }
    void RecordEvent(std::string, Json parameters) override { lastRecord = std::move(parameters); }
    void SetConsent(bool isGranted) override { calls += isGranted ? "grant " : "deny "; }
    void ResetAnalyticsData() override { calls += "reset "; }
};

// Creates only the analytics service and what it needs. No frames run.
struct SinkGame : StartedGame {
    SinkGame(const TemporaryFolder& data, ConsentState stored) : StartedGame(data) {
        preferences.setInt(DataConsentKey, int(stored));
        root.service<BothAnalytics, IAnalytics, IPartnerAnalytics>();
    }
    TollmarkAnalyticsService& sink() { return root.get<TollmarkAnalyticsService>(); }
    BothAnalytics& analytics() { return root.get<BothAnalytics>(); }
};

TEST(AnalyticsSink, TellsBothAnalyticsWhatEachChangeOfConsentMeans) {
    const struct {
        ConsentState stored;
        std::vector<ConsentState> changes;
        const char* calls;
    } cases[] = {{ConsentGiven, {}, "grant "},
                 {ConsentGiven, {ConsentGiven}, "grant flush "},
                 {ConsentGiven, {HasNotBeenAsked}, "grant flush "},
                 {ConsentGiven, {ConsentDeclined, ConsentDeclined, ConsentGiven}, "grant flush stop deny start grant "},
                 {ConsentGiven, {ConsentDeclined, DataDeletionRequested}, "grant flush stop deny delete reset "},
                 {ConsentGiven, {DataDeletionRequested, DataDeletionRequested}, "grant flush delete reset deny "},
                 {HasNotBeenAsked, {}, ""},
                 {ConsentDeclinedFromBeginning, {ConsentDeclined}, ""},
                 {ConsentDeclined, {ConsentGiven}, "start grant "},
                 {ConsentDeclined, {DataDeletionRequested}, "delete reset "}};
    for (const auto& each : cases) {
        const TemporaryFolder data;
        SinkGame game(data, each.stored);
        TollmarkAnalyticsService& sink = game.sink();
        for (const ConsentState change : each.changes) sink.ResolveAnalyticConsentState(change);
        EXPECT_EQ(game.analytics().calls, each.calls);
        const ConsentState last = each.changes.empty() ? each.stored : each.changes.back();
        EXPECT_EQ(sink.DataTrackingConsentStatus(), last);
        sink.FireEvent("test", {});
        EXPECT_EQ(game.analytics().lastRecord.isObject(), last == ConsentGiven) << each.calls;
    }
}

TEST(AnalyticsSink, HandsOverOnlyNumbersAndTextsAndComplainsOfTooMany) {
    const TemporaryFolder data;
    const LogRecorder log;
    SinkGame game(data, ConsentGiven);
    Json parameters;
    ASSERT_TRUE(
        fromJson(parameters, R"({"none": null, "yes": true, "n": 1.5, "text": "a\rb", "in": {"no": false}})", {}));
    game.sink().FireEvent("test", parameters);
    EXPECT_EQ(game.analytics().lastRecord.write(), R"({"yes":"1","n":1.5,"text":"a\rb","in":"{\"no\":false}"})");

    for (const size_t size : {4'000'000, 4'000'001}) {
        parameters = {};
        parameters.set("k", std::string(size - 3, 'x'));
        std::string complaint;
        const LogListener listener([&](const LogEntry& entry) { complaint = entry.text.substr(0, 37); });
        testing::internal::CaptureStderr();
        game.sink().FireEvent("big", parameters);
        testing::internal::GetCapturedStderr();
        EXPECT_EQ(complaint, size > 4'000'000 ? "Analytic Event [big] size of 4000001 " : "");
        EXPECT_EQ(game.analytics().lastRecord, parameters);
    }
}

TEST(EventLogFile, KeepsTheLastFullFileAndComplainsOnceOfADiskThatTakesNothing) {
    const TemporaryFolder data;
    const std::string path = data.path() + "/in/events";
    {
        EventLogFile file(path, 4);
        for (int line = 1; line <= 7; ++line) {
            file.Append(line);
            if (line < 7) file.Flush();
        }
    }
    EXPECT_EQ(*readFile(path + ".old") + *readFile(path), "5\n6\n7\n");
    EventLogFile(path).Erase();
    EXPECT_TRUE(std::filesystem::is_empty(data.path() + "/in"));

    const LogRecorder log;
    EventLogFile full("/dev/full");
    for (int line = 0; line < 2; ++line) {
        full.Append(line);
        full.Flush();
    }
    EXPECT_EQ(log.text(), "/dev/full cannot be written\n");
}

TEST(PartnerEvents, CrashReportsWaitForTheSetUpWhileEventsAreDropped) {
    const TemporaryFolder data;
    OutsideGame game(data);
    game.scope.eager<FireBaseEvents>();
    game.scope.eager<AdjustEvents>();
    game.scope.build();
    game.scope.get<IPartnerAnalytics>().SetConsent(true);
    const auto told = [&] {
        game.game.frame(0.1);
        const Result<std::string> file = readFile(data.path() + PartnerMessageLog::File);
        game.scope.get<PartnerMessageLog>().Erase();
        return file ? *file : "";
    };
    const auto has = [](const std::string& text, const std::string& part) { return text.find(part) != text.npos; };
    const AdInfo ad{.AdUnitIdentifier = "unit", .Revenue = 0.25};

    for (int i = 0; i < 300; ++i) FireBaseEvents::LogBreadCrumb(format("crumb {}", i));
    FireBaseEvents::LogException("burnt");
    publish(FirebaseAdEvent{"ad_reward", ad});
    game.scope.get<AdjustEvents>().AdjustStageCompletedEvent(21);
    EXPECT_EQ(told(), "");
    EXPECT_EQ(ZendeskContextRecorder::Contexts->front().Message, "crumb 100");

    CrashlyticsStartup::SetupComplete = true;
    const std::string late = told();
    EXPECT_TRUE(has(late, "burnt") && has(late, R"("crumb 299"])") && !has(late, "ad_reward")) << late;
    publish(FirebaseAdEvent{"ad_impression", ad});
    EXPECT_TRUE(has(told(), R"("value":0.25)"));
    publish(AdjustAdRevenueEvent{ad});
    EXPECT_TRUE(has(told(), R"("Source":"applovin_max_sdk","Revenue":0.25)"));
}

// If a failed crash report were reported too, it would cause another one, in an endless loop.
TEST(PartnerEvents, ACrashReportThatFailsIsNotReportedInTurn) {
    const TemporaryFolder data;
    const LogRecorder log;
    OutsideGame game(data);
    game.scope.eager<FireBaseEvents>();
    game.scope.eager<ErrorLogger>();
    game.scope.build();
    game.scope.get<SimulatedFaults>().Of["LogException"] = SimulatedFaults::Throws;
    game.scope.get<ErrorLogger>().SendErrorsToCrashlytics = true;
    CrashlyticsStartup::SetupComplete = true;
    logError("The oven is cold");
    for (int i = 0; i < 10; ++i) game.game.frame(0.1);
    EXPECT_EQ(std::ranges::count(log.text(), '\n'), 2) << log.text();
}
}  // namespace analytics_sink
