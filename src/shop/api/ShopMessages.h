#pragma once

struct OfferPurchasedEvent {};
struct IAPPurchasedEvent {  // sent once for each purchase for real money
    float Cost = 0;
};

// A chain of offers moves on: the bought step is ticked and disappears, the next step slides in and loses its lock.
struct UIChainOfferClaimedEvent {};
struct UIChainOfferClaimedTickAppearsEvent {};
struct UIChainOfferOfferDisappearsEvent {};
struct UIChainOfferMovesToNewPositionEvent {};
struct UIChainOfferLockAnimatesEvent {};

struct UIChainOfferTapLockedOfferEvent {};
