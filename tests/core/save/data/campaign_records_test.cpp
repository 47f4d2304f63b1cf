#include <gtest/gtest.h>

#include "core/save/data/BoostSaveData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/OfferSaveData.h"
#include "core/save/data/TutorialSaveData.h"

TEST(FTUESaveData, EachSectionHasItsBit) {
    FTUESaveDataStruct tutorial;
    tutorial.SetFTUECompleted(FTUESectionId(3), true);
    tutorial.SetFTUECompleted(FTUESectionId(44), true);
    EXPECT_EQ(toJson(tutorial)["A"].asInteger(), (1LL << 44) + 8);
    EXPECT_TRUE(tutorial.HasCompletedFTUE(FTUESectionId(44)));
    EXPECT_FALSE(tutorial.HasCompletedFTUE(FTUESectionId(12)));
    tutorial.SetFTUECompleted(FTUESectionId(44), false);
    EXPECT_EQ(toJson(tutorial)["A"].asInteger(), 8);
}

TEST(OfferSaveData, PurchasesAreCountedByPlace) {
    OfferSaveData offer;
    offer.IncrementSubOfferPurchaseCount(2);
    EXPECT_EQ(offer.SubOfferSaveData.size(), 3u);
    EXPECT_EQ(offer.GetSubOfferPurchaseCount(1), 0);
    EXPECT_EQ(offer.GetSubOfferPurchaseCount(2), 1);
    EXPECT_EQ(offer.GetSubOfferPurchaseCount(5), 0);
}

TEST(IAPSaveData, TheSubscriptionsPeriodIsSavedAsTwoNumbers) {
    IAPSaveData purchases;
    purchases.SetSubscriptionDuration({.Months = 1, .Minutes = 90});
    EXPECT_EQ(purchases.SubscriptionDurationPt1, 1ull << 32);
    EXPECT_EQ(purchases.SubscriptionDurationPt2, 90ull << 16);
    EXPECT_EQ(purchases.SubscriptionDuration().ToString(), "P1M90N");
    purchases.LastSubscribedPoint = DateTime::FromUnixSeconds(1'600'000'000) + TimeSpan::FromSeconds(0.9);
    EXPECT_EQ(toJson(purchases)["C"], Json(1'600'000'000));
}

TEST(IncomeBoost, ItsEndIsNotSaved) {
    const TimeRange time{10, 5};
    EXPECT_EQ(time.End(), 15);
    EXPECT_EQ(toJson(time).write(), R"({"ST":10,"DT":5})");
}
