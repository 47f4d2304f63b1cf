#include <gtest/gtest.h>

#include "core/save/data/CohortingTrackingSaveData.h"
#include "engine/base/error.h"
#include "support/log_recorder.h"

TEST(BackFill, TakesOverAWholeHistory) {
    CohortingTrackingSaveData cohorts;
    const char* history = R"({
        "FIRSTTIMEINSTALLDATE": "\"2021-03-04T05:06:07Z\"",
        "LIFETIMESPEND": "12.5", "LASTPURCHASEDATE": "\"2021-05-01T00:00:00Z\"", "LIFETIMEPURCHASECOUNT": "3",
        "ALLPURCHASES": "[{\"A\": \"\\\"2021-05-01T00:00:00Z\\\"\", \"B\": \"2\", \"C\": \"4.99\"}]",
        "ADSWATCHED": "[{\"A\": \"\\\"2021-05-02T00:00:00Z\\\"\", \"B\": \"7\"}]",
        "LASTSEEN": "\"2021-06-01T00:00:00Z\"", "LASTSEENDAYS": "4", "OWNSADFREE": "true", "LTEInfo": null})";
    EXPECT_TRUE(cohorts.ApplyBackFillData(history));
    EXPECT_EQ(toJson(cohorts).write(),
              R"({"A":"2021-03-04T05:06:07Z","C":12.5,"D":"2021-05-01T00:00:00Z","E":3,)"
              R"("F":[{"A":"2021-05-01T00:00:00Z","B":2,"C":4.99}],"G":[{"A":"2021-05-02T00:00:00Z","B":7}],)"
              R"("H":{},"I":"2021-06-01T00:00:00Z","J":4})");
    EXPECT_TRUE(cohorts.ApplyBackFillData(history));
    EXPECT_EQ(cohorts.AllPurchases.size(), 2u);  // purchases are appended
    EXPECT_EQ(cohorts.AdsWatched.size(), 1u);    // watched ads are replaced
}

TEST(BackFill, WhatCannotBeReadKeepsItsValue) {
    struct Case {
        const char *history, *logged, *cohorts;
    };
    const char* const before =
        R"({"A":null,"C":1.0,"D":null,"E":0,"F":[],"G":[{"A":"0001-01-01T00:00:00","B":0}],"H":{},)"
        R"("I":null,"J":9})";
    const std::string onePurchase =
        R"({"A":null,"C":1.0,"D":null,"E":0,"F":[{"A":"0001-01-01T00:00:00","B":2,"C":0.0}],)"
        R"("G":[{"A":"0001-01-01T00:00:00","B":0}],"H":{},"I":null,"J":9})";
    for (const Case& each : {
             Case{R"({"LASTSEENDAYS": "x"})", "LASTSEENDAYS errored\n", before},
             {R"({"LIFETIMESPEND": "1e99"})", "LIFETIMESPEND errored\n", before},
             {R"({"LASTSEEN": "yesterday"})", "LASTSEEN errored line 1", before},
             {R"({"LASTSEEN": "5"})", "LASTSEEN errored 5 is no date", before},
             {R"({"ADSWATCHED": "{}"})", "ADSWATCHED errored expected a list", before},
             {R"({"ALLPURCHASES": "[{\"B\": \"2\", \"C\": \"free\"}]"})", "ALLPURCHASES errored there is no 'A'",
              onePurchase.c_str()},
             {R"({"ALLPURCHASES": "[{\"B\": \"2\", \"C\": \"0\"}, {\"B\": \"1\"}, {\"B\": \"1\", \"C\": \"0\"}]"})",
              "ALLPURCHASES errored there is no 'C'", onePurchase.c_str()},
         }) {
        const LogRecorder log;
        CohortingTrackingSaveData cohorts;
        cohorts.LifeTimeSpend = 1;
        cohorts.LastSeenDays = 9;
        cohorts.AdsWatched.resize(1);
        EXPECT_FALSE(cohorts.ApplyBackFillData(each.history)) << each.history;
        EXPECT_TRUE(log.has(each.logged)) << log.text();
        EXPECT_EQ(toJson(cohorts).write(), each.cohorts);
    }
}

TEST(BackFill, AnythingElseIsRefused) {
    CohortingTrackingSaveData cohorts;
    EXPECT_TRUE(cohorts.ApplyBackFillData("{}"));
    for (const char* text : {"", "[]", R"({"LASTSEENDAYS": 4})"}) {
        EXPECT_THROW(cohorts.ApplyBackFillData(text), Error) << text;
    }
}
