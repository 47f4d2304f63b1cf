#pragma once

struct OfferPurchasedEvent {};
struct IAPPurchasedEvent {  // once for each purchase for real money
    float Cost = 0;
};

// A chain of offers moves on by one: bought, ticked, gone, and the next one slides in and loses its lock.
struct UIChainOfferClaimedEvent {};
struct UIChainOfferClaimedTickAppearsEvent {};
struct UIChainOfferOfferDisappearsEvent {};
struct UIChainOfferMovesToNewPositionEvent {};
struct UIChainOfferLockAnimatesEvent {};
struct UIChainOfferTapLockedOfferEvent {};
