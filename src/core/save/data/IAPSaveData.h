#pragma once
#include <algorithm>
#include <map>

#include "core/config/ElementId.h"
#include "core/save/data/Record.h"
#include "core/save/data/UnixTime.h"
#include "core/time/DurationISO8601.h"
#include "core/util/Flags.h"

ENUM(IAPStatusFlags, FreeGrant = 1, AdFreeByGift = 2)
FLAGS(IAPStatusFlags)

struct StagedOfferProgressionSaveData {
    int StageIndex = 0;
    UnixTime StageStartUtc;
    std::vector<ElementId> ActiveCohortIds;  // the player's cohorts when the stage was chosen
    UnixTime LastNotificationUtc;
    int NotificationCooldownDisplayCount = 0;
    FIELDS("A", StageIndex, "B", StageStartUtc, "C", ActiveCohortIds, "D", LastNotificationUtc, "E",
           NotificationCooldownDisplayCount)
};

struct StagedOfferSaveData {
    std::vector<ElementId> CompletedOffers;
    std::map<ElementId, StagedOfferProgressionSaveData> InProgress;
    FIELDS("A", CompletedOffers, "B", InProgress)
};

// A purchase that was begun in the web shop. It keeps the offer, as the shop's orders name only the product.
struct WebShopRequest {
    std::string UniqueID;  // the id of the order
    std::string OfferID;   // the offer that the player chose; empty for a product of the shop itself
    FIELDS("A", UniqueID, "B", OfferID)
};

// An order that was paid. Once it is confirmed to its seller, only the save knows of it.
struct PaidOrder {
    std::string OrderId, ProductId{};
    bool IsFromWebShop = false;  // ProductId is then the name of the product's file
    FIELDS("A", OrderId, "B", ProductId, "C", IsFromWebShop)
};

// Purchases, subscriptions and staged offers.
struct IAPSaveData {
    int PurchasedAdFreeSubMask = 0;  // one bit for each ad-free product
    UnixTime LastSubscriptionPayoutPoint;
    UnixTime LastSubscribedPoint;
    uint64_t SubscriptionDurationPt1 = 0, SubscriptionDurationPt2 = 0;
    IAPStatusFlags StatusFlags{};  // FreeGrant: one more payout is due; AdFreeByGift: a gift removed the ads for good
    Record<StagedOfferSaveData> StagedOfferData;
    std::vector<std::string> DeliveredOrders;     // the latest orders whose rewards are in this save
    std::vector<WebShopRequest> WebShopRequests;  // the latest requests
    std::vector<PaidOrder> PaidOrders;            // the latest orders, also of games that this one has replaced
    FIELDS("A", PurchasedAdFreeSubMask, "B", LastSubscriptionPayoutPoint, "C", LastSubscribedPoint, "D",
           SubscriptionDurationPt1, "E", SubscriptionDurationPt2, "F", StatusFlags, "G", StagedOfferData, "H",
           DeliveredOrders, "I", WebShopRequests, "J", PaidOrders)

    void NotePaid(const PaidOrder& order) {
        if (std::ranges::count(PaidOrders, order.OrderId, &PaidOrder::OrderId)) return;
        PaidOrders.push_back(order);
        if (PaidOrders.size() > 20) PaidOrders.erase(PaidOrders.begin());
    }
    void TakeMissingOrders(const IAPSaveData& replaced) {  // the orders are then delivered in this save, too
        for (const PaidOrder& order : replaced.PaidOrders) {
            if (!std::ranges::count(DeliveredOrders, order.OrderId)) NotePaid(order);
        }
    }
    bool HasPurchasedAdFreeSub() const { return PurchasedAdFreeSubMask != 0; }
    DurationISO8601 SubscriptionDuration() const {  // the length of one period
        return DurationISO8601::FromData(SubscriptionDurationPt1, SubscriptionDurationPt2);
    }
    void SetSubscriptionDuration(const DurationISO8601& duration) {
        SubscriptionDurationPt1 = duration.Data00();
        SubscriptionDurationPt2 = duration.Data01();
    }
};

struct AdsSaveData {
    UnixTime LastForcedPopupTime;
    FIELDS("A", LastForcedPopupTime)
};
